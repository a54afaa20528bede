-- The figures of all rules that the scripts decide. They are read at each use, so a MOD changes one with a line like
--   Rules.Develop.Cost = 500
-- Those of the program are its own, and it hands on what the scripts reckon with, such as ArmyInfo.MostGenerals.
-- Chances are in percent. { a, b, c } goes by Difficulty 0, 1, 2; { from = a, to = b } includes both ends.
-- A span is the experience from a general's level to the next.
Rules = {}

Rules.Recovery = { -- each second, in a place
  Parts = 50, -- HP and MP rise by one such part of their maximum
  Rest = 1, -- off Tired
  Morale = 1, -- gained ...
  MoraleBelow = 80, -- ... while it is below this
  Men = 2, -- that a general takes from the reservists ...
  MenFromHP = 30, -- ... once he has so much of his HP, in percent: a beaten one needs three months
}

Rules.March = {
  MenForGeneral = 5, -- nobody attacks with fewer
  TurnBackCaution = 70, -- an army turns back when it would lose to defenders of this percentage of their power
  ReliefCaution = 100, -- relief is sent when the attackers would win at this percentage
  GateUnits = 50, -- so near to a place of the player's whoever flees there without men gives up
}

Rules.Guard = { -- who stays at home
  Parts = 2, -- one such part of the largest foreign garrison next door, or as many as the player has there after a victory ...
  Least = 1, -- ... but at least ...
  Most = 3, -- ... and at most so many
  BesideVictor = { 0, 0, 4 }, -- beside the player after a victory it is at least this, and next door they make room for it at once
  Seat = 3, -- where the ruler is, himself among them ...
  SeatFrom = 5, -- a computer king with so many places ...
  PlacesForSeat = 12, -- ... keeps 1 more there for so many of them ...
  Gate = 2, -- ... and so many in each pass next door
}

Rules.Want = { -- how much a king wants a place: 1, plus the first figure, times the others that apply
  OwnNeighbour = 0.25, -- for each of its neighbours that is his
  NoOwner = 4, -- then no other factor counts
  EnemyKing = 2, -- he has promised an ally to fight its king ...
  EnemyOfPlayer = 8, -- ... and the ally is the player, to whom he keeps his word this time
  EnemyCity = 2, -- he has promised an ally to take it
  Friend = 0.5, -- its king is his friend
  Foe = 4, -- his closeness to its king is at most ...
  FoeUpTo = -50,
  Player = { 4, 40, 40 }, -- the player's peace is over; of this and Foe the larger counts
  FearedPlayer = 3, -- it is the player's, whom all fear
  SmallRealm = 3, -- its king has at most ... places
  SmallRealmUpTo = 3,
  Stronghold = 0.25, -- it has more than ... generals
  StrongholdAbove = 10,
  BasePower = 500, -- added to both sides when a plan's worth weighs spares against garrison
}

Rules.Attack = {
  Bold = 6, -- chance that a council may attack another king ...
  PlacesForBold = 0.65, -- ... plus 1 for so many places of the realm
  OnFriend = 25, -- chance that a council thinks of attacking a friend at all, unless it has promised to or all fear him
  OnFriendlyPlayer = 0, -- the same for the player: he has earned it, and plans with it
  OnFellow = 15, -- chance that it thinks of attacking another computer king, once all fear the player
  ForPlayer = 25, -- chance that a council keeps its word to the player, whose ally it is, and is bold against the common enemy
  Caution = { from = 75, to = 120 }, -- the percentage of their power at which he reckons the defenders
  Plans = 6, -- the best that he looks at
  Least = 2, -- generals in a party
  Most = 15,
  Extra = 2, -- more than needed, while that takes no further army
  LeaderStrength = 60, -- scholars who have less may come along, but nobody else's land is taken under their command
  CapitalRate = 5, -- a place of this Rate is spared ...
  CapitalYears = 3, -- ... for so many years
}

Rules.Order = { -- an event sends a king against a place
  Years = 1, -- he may still march in so many after its own
  Voices = 10, -- until then he holds council as if he had so many places
  Want = 500, -- in place of all that makes him want another
  Caution = 75, -- for Rules.Attack.Caution; below March.TurnBackCaution he would turn back at once
}

Rules.Player = {
  PeaceYears = { 5, 3, 1 }, -- before anybody attacks him in earnest ...
  PeaceBelowPlaces = { 35, 12, 12 }, -- ... while he has fewer places than this
  -- One raid a year after the first of those years, so that he has something to fear, and never where he himself is. From
  -- whom he has attacked, or where he has left too few, it comes in the first year, too.
  RaidCaution = { from = 75, to = 98 }, -- the percentage of his defenders' power that it comes to beat
  FearedParts = 5, -- all fear him once he holds one such part of all places
  SeatSparedAbove = 5, -- nobody attacks the place where he himself is while he has more places than this ...
  SeatSparedYears = { 10, 3, 1 }, -- ... or has reigned for less than this ...
  OpenSeatSparedAbove = { 0, 12, 99 }, -- ... but only above this, when he sits there nearly alone beside a foe ...
  LeastForSeat = { 1, 2, 2 }, -- ... who then brings at least so many generals
  EveryYears = { 3, 1, 1 }, -- then they come in earnest only once in so many years, and else to raid
  QuietMonths = 2, -- at the start of each year nobody sets out against him ...
  SpreadMonths = 4, -- ... and over so many more that year's armies do, one after another
  SmallRealm = { 1, 1, 3 }, -- in place of that factor of Want, when his realm is small
  Relief = 2, -- so many from next door they expect to meet besides his garrison ...
  Outnumber = { 2, 3, 4 }, -- ... and so many generals more than that garrison may come
  RepulsedYears = { 3, 2, 2 }, -- who has been beaten off keeps away for so long, with the year in which it was ...
  HeldYears = 2, -- ... and so does everybody from that place
  Caution = { 75, 92, 98 }, -- the same for an army that comes in earnest; neither brings more generals than that takes ...
  Misjudged = { from = -15, to = 15 }, -- ... and more or less by this, so that some come too strong and some too weak
  TurnBackCaution = 70, -- they turn back on their way when they would lose to so much of it, because he has strengthened the place
  ReliefCaution = { 130, 120, 110 }, -- neighbours send relief when he would take a place at this percentage of its power
  ArmiesAYear = { 1, 1, 3 }, -- against him, from all kings together ...
  PlacesForArmy = 12, -- ... plus 1 for so many of his places ...
  PlacesWhenFeared = 7, -- ... or for so many once all fear him ...
  MostArmies = { 2, 3, 4 }, -- ... but no more than this, and one from each king, however large his realm is
  AttackersPace = 40, -- percent of the usual one, so that help from next door comes before them
  AvengersVoices = { 0, 4, 8 }, -- who has lost a place or a battle to him holds council as if he had so many places
  AvengersArmies = { 0, 1, 1 }, -- more in a year, when they come who have lost a place or a battle to him; they don't wait for the end of his peace
}

Rules.Gathering = {
  WorthParts = 3, -- a plan counts if it is worth one such part of the best
  PlacesForRally = 15, -- one rally place, and one more for so many places of the realm
  Moves = 3, -- armies sent in one council
  MostDefenders = 12, -- no place is filled beyond this; where more have fled, their king grows bold ...
  CrowdVoices = 4, -- ... and holds council so many times as often
}

Rules.FirstStock = { "驽马", "竹简兵书", "束帛" } -- in the player's warehouse when his reign begins: to use, to give or to forge

Rules.Develop = {
  Cost = 200, -- of the place's money
  SpanParts = 3, -- who develops gains one such part of a span
  HermitParts = 10, -- good order now and then draws a man who may be found: with one such part of a search's chance
  Population = { from = 45, to = 75 }, -- for each point of Intellect
  Defense = { from = 6, to = 12 }, -- for each point of Strength
  RainEvery = 3, -- in one of so many years the player's people grow by this much: ...
  Rain = 2, -- ... so many times the usual
  MostPopulation = { [0] = 30000, 30000, 300000, 300000, 520000, 800000 }, -- by the place's Rate
  MostDefense = 30000,
}

Rules.Search = {
  SpanParts = 16, -- as in Develop
  Reluctance = { 30, 50, 50 }, -- a man who is found joins with the chance of the searcher's Intellect less this
  Item = 20, -- chance of an item for a searcher of ...
  UsualIntellect = 70,
  IntellectForPoint = 3, -- ... and 1 more for so many points above it
  RumourEvery = 2, -- in one of so many years the player hears of a treasure, ...
  Treasures = 12, -- ... one of so many best that his generals can use; ...
  Elusive = 20, -- ... the cleverest of them nearby finds it with the chance of his Intellect less this
  Computer = 50, -- chance that a computer king's generals search this year, rather than develop
}

Rules.Persuasion = { -- the chance that a prisoner yields
  Base = { 140, 130, 118 }, -- for the player, who asks each year ...
  BaseForComputer = { 140, 100, 100 }, -- ... and for the others
  PlayersPlace = { 1.2, 3, 3 }, -- off, for each of the player's places while the prisoner's force stands: they fear him as he grows
  Constancy = 6, -- off, for each point
  TenLoyal = 6, -- off, for ten points of Loyal
  UsualIntellect = 70, -- a ruler above this ...
  IntellectForPoint = 3, -- ... adds 1 for so many points
  Masterless = 20, -- added when his force has fallen
  Ties = 30, -- added when the captor is his LoyalKing, or is served by his parent
  Most = 95,
  Unshakeable = 10, -- with this Constancy he never yields while his force stands, and no plot touches him
  LoyalAfter = 70, -- when he has yielded
  LoyalWorn = 10, -- lost at each refusal
}

Rules.GearWorth = { STR = 8, INT = 2, MaxHP = 1, MaxMP = 2, Speed = 8 } -- to a computer king, for each point

Rules.Plot = {
  Intellect = 80, -- that an envoy needs
  Offence = 20, -- off the other king's closeness
  Suspicion = 20, -- off the chance, for each time that somebody has come to the same man this year
  Computer = 30, -- chance that a computer king plots this year
  LureFrom = 25, -- he tries to win the mark over if that has this chance, else to divide
}

Rules.Divide = {
  Cost = 1000, -- of the envoy's place's money
  Base = 70, -- chance, plus the envoy's lead in Intellect
  Constancy = 4, -- off, for each point
  Chance = { from = 5, to = 90 },
  Loyal = { from = 15, to = 25 }, -- lost by the mark
}

Rules.Lure = { -- the plot "Surrender"
  Cost = 2000, -- as for Divide
  Content = 55, -- for each point of Loyal below this ...
  Discontent = { 2, 1.2, 1 }, -- ... so much chance
  IntellectForPoint = 2, -- 1 more for so many points of the envoy's lead
  Constancy = 7, -- off, for each point
  Chance = { from = 0, to = 90 },
  LoyalAfter = 70, -- to his new king
}

Rules.Closeness = { -- each year, between kings who are no allies
  Neighbours = 75, -- it begins with this, and moves toward it, when they border ...
  Distant = 90, -- ... and else toward this
  Beset = 100, -- more toward the player, whose help is welcome to who has an enemy ...
  BesetTimes = 2, -- ... of so many times his places ...
  SharedTimes = 1.5, -- ... and, when a reign begins, to who has a neighbour in common with him of so many times his places ...
  DislikedBelow = 60, -- ... and less closeness than this
  SharedFoe = 30, -- more toward the player, when he takes a place of somebody's for whom they have less than that
  Rise = 25, -- at most
  Fall = 5,
  Feuds = { { "秦昭襄王", "赵孝成王", -50 }, { "秦昭襄王", "韩桓惠王", -25 } }, -- at the start of an era
  Ties = { -- added to what it moves toward, by the words on their flags: old friends and old scores
    { "韩", "魏", 30 }, { "赵", "魏", 25 }, { "齐", "楚", 15 }, { "秦", "燕", 15 }, { "赵", "燕", 25 }, { "赵", "韩", 25 },
    { "秦", "齐", 5 }, { "楚", "燕", -5 }, { "楚", "魏", -10 }, { "楚", "韩", -10 }, { "赵", "楚", -10 }, { "齐", "韩", -10 },
    { "齐", "赵", -15 }, { "秦", "赵", -20 }, { "齐", "魏", -20 }, { "秦", "韩", -25 }, { "秦", "魏", -30 }, { "秦", "楚", -40 },
    { "齐", "燕", -60 }, { "卫", "魏", 40 }, { "鲁", "楚", 30 }, { "周", "韩", 30 }, { "周", "秦", -20 }, { "宋", "楚", -25 },
    { "齐", "鲁", -30 }, { "秦", "义渠", -40 }, { "齐", "宋", -50 }, { "赵", "中山", -50 },
  },
  Betrayal = 30, -- lost with each friend of a friend whom one marches against
  Dread = 50, -- percent that the player loses each year with neighbours who fear him ...
  WaversFrom = 60, -- ... and who don't come for him while they have so much left
}

Rules.Overlord = { -- the king to whom all others owe respect
  State = "周", -- on his flag
  Outrage = 100, -- of everybody's closeness to who takes his last place
}

Rules.Taxes = { -- each year, in each place
  Kept = 80, -- percent of its money
  Base = 1060,
  HeadsForCoin = 200, -- of its population plus the mean of the realm's places
  PayForLevel = 14, -- for each level of each general in the garrison
  BurdenAbove = 14, -- from the next place on ...
  BurdenForPlace = 6, -- ... each adds so many percent to all pay ...
  BurdenForKept = 16, -- ... and so many of those take 1 off what is kept ...
  LeastKept = 50, -- ... down to this
  Gold = 30, -- to the player's purse ...
  TaxForGold = 800, -- ... and one more for so much of the taxes ...
  MostGold = 80, -- ... up to this
}

Rules.Seasons = { -- a place's population each year; changes in thousandths
  Usual = 5,
  NoOwner = -20,
  { Message = "Harvest", Chance = 4, Change = 30 },
  { Message = "Famine", Chance = 3, Change = -40 },
  { Message = "Flood", Chance = 2, Change = -30 },
  LeastPopulation = 5000,
}

Rules.Escape = { -- of a prisoner, each year
  Base = 8, -- chance ...
  BaseFromComputer = 18, -- ... or this, where a computer king holds him ...
  LoyalForPoint = 5, -- ... plus 1 for so many points that his Loyal lacks of 100
  LoyalAfter = 70, -- at least, when he is home
}

Rules.Ransom = { -- of the player's men in foreign prisons
  ForLevel = 400, -- coin for each level of theirs
  Offers = 3, -- at most in a year
}

Rules.Peace = { -- what a king offers whom the player has beaten off in the year before
  Coin = 1500, -- and the usual ransom for each of his men ...
  TreasuryParts = 3, -- ... up to one such part of what he has
  Closeness = 115, -- between the two then: friends don't march against each other, and it falls slowly
}

Rules.Service = { -- each year
  SpanParts = 4, -- a general gains one such part of a span
  Lag = { 99, 8, 5 }, -- a computer's general more than so many levels below the player's best gains a span more
}

Rules.Loyalty = { -- each year
  Base = 55, -- Loyal moves toward this ...
  Constancy = 4, -- ... plus so much for each point
  Rise = 3, -- at most
  Fall = 2,
  Room = 4, -- a realm is crowded with more generals than this ...
  RoomForPlace = 3, -- ... plus so many for each place
  Crowded = 12, -- then each loses this instead ...
  ConstancyForPoint = 2, -- ... less 1 for so many points
  LeavesBelow = 40, -- below this he may leave ...
  Leaves = 10, -- ... with this chance ...
  LeavesForPoint = 2, -- ... plus so much for each point below
  GrumblesBelow = 60, -- the player is warned
}

Rules.League = {
  Parts = 4, -- all neighbours fear a realm that holds one such part of all places ...
  TimesLarger = 3, -- ... and a small one any that is so much larger than itself ...
  LeastPlaces = 8, -- ... and has so many
  Chance = 60, -- that who fears a realm seeks an ally among its neighbours this year
  ClosenessAbove = -100, -- toward the partner
  Years = 3,
}

Rules.Master = { -- the war is decided
  Parts = 2, -- once a king holds one such part of all places: he then comes for the rest, friends or not ...
  TimesLarger = 10, -- ... and when a year begins, a computer king who has no more than one such part of his ...
  Submission = 25, -- ... submits with this chance
  Months = 4, -- between the hosts that he sends against the player ...
  Caution = 70, -- ... who needn't win: a percentage of the defenders' power
}

Rules.Advice = { -- the minister names ...
  SparesWanted = 3, -- ... a realm that hasn't so many generals more than places ...
  MissingMen = 60, -- ... a place whose generals lack more men than this, and one with as many to spare ...
  CaptiveFrom = 25, -- ... a captive who would join with this chance, in percent ...
  LureFrom = 25, -- ... a foreign general who would come over with this one ...
  PreyPercent = 60, -- ... a place next door with less than this part of its men ...
  PreyFrom = 60, -- ... that would fall with this chance, also as a new reign's first aim ...
  LevyMonths = 5, -- ... by whoever can be called there within so many months ...
  Relief = 2, -- ... though so many come to its help from next door ...
  FoesPlace = 5, -- ... which had better be a small realm's: so many percent of chance weigh as much as one of its places ...
  Pass = 20, -- ... and so many as that it is a pass, which feeds nobody ...
  Most = 3, -- ... but no more than so many of these
}

Rules.News = {
  Letters = 46, -- which the minister says at the new year: two lines
  Names = 3, -- at most, in one item
  HalfFrom = 3, -- the player hears what half of all places means once he holds one such part of them
  LoneKingFromMonth = 8, -- in which the player hears again that his king's death will leave a place empty
  SparesFrom = 15, -- places of a realm whose spare generals are counted ...
  SparePlaces = 8, -- ... and so many of the places where they stand are named
  TreasuryPercent = 10, -- by which the treasury must have changed to be told of
  TipNames = 5, -- at most, in one line at the top of the map
  TipMonths = 2, -- after which a line that still waits, as during an alarm, is no news any more ...
  TipMonthsAbroad = 1, -- ... or, of what others do among themselves, after so many
  TipSeconds = 3, -- for which a line stands at the top of the map ...
  HurriedSeconds = 1, -- ... or, while others wait, ...
  LettersASecond = 7, -- ... besides the time to read it
  MonthsBetweenReminders = 12, -- of an army that waits for orders
  QuietMonths = { 1, 2 }, -- without any other news: then he hears who moves men next door, or elsewhere ...
  FamousFrom = 66, -- ... and of a man who goes alone if he has this strength
}

Rules.Voices = {
  Strong = 12, -- whose realm holds so many places speaks like the man of a great one ...
  Dying = 1, -- ... and with so many, like that of one near its end
  Handful = 12, -- who has no more men on the field doesn't speak as of an army
  Hope = 25, -- percent; with less nobody speaks of taking a place, and the map warns, too
}
