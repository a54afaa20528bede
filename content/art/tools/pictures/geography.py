"""Where places and roads lie on the map of the world. Change one here and run draw.py: tables and picture follow."""
import json
import math
from pathlib import Path
from types import SimpleNamespace

from common import nearest

W, H = 4096, 3072
STEPS = 4000
GEO = json.loads(Path(__file__).with_name('geo.json').read_text('utf-8'))  # coasts and rivers, from extract_geo.py


class Scale:
    """Degrees to a share of the picture; the crowded Central Plains get more room."""

    def __init__(self, first, last, middle, width, extra):
        self.first, self.last = first, last
        self.room = lambda degrees: 1 + extra * math.exp(-(((degrees - middle) / width) ** 2))
        self.sums = [0]
        for step in range(STEPS):
            self.sums.append(self.sums[-1] + self.room(first + (last - first) * (step + 0.5) / STEPS))

    def at(self, degrees):
        whole = self.sums[-1]
        step = (degrees - self.first) / (self.last - self.first) * STEPS
        if step <= 0:
            return step * self.room(self.first) / whole
        if step >= STEPS:
            return 1 + (step - STEPS) * self.room(self.last) / whole
        below, above = self.sums[int(step) : int(step) + 2]
        return (below + (above - below) * (step % 1)) / whole


EAST = Scale(102.2, 125, middle=114, width=2.9, extra=0.62)
NORTH = Scale(27.4, 41.75, middle=35.3, width=1.8, extra=0.5)


def project(place):
    longitude, latitude = place
    return EAST.at(longitude) * W, (1 - NORTH.at(latitude)) * H


def city(line):
    name, pinyin, state, longitude, latitude, kind, *nudge = line.split()
    x, y = project((float(longitude), float(latitude)))
    dx, dy = map(float, nudge or (0, 0))
    return SimpleNamespace(
        name=name,
        pinyin=pinyin,
        state=state,
        kind=kind,
        longitude=float(longitude),
        latitude=float(latitude),
        x=nearest(x + dx),
        y=nearest(y + dy),
    )


# Name, pinyin, holder about 300 BC, longitude, latitude, kind (capital, city, town, pass, the gods' lair, a challenge's
# gate), and perhaps a nudge in pixels of the map.
CITIES = [
    city(line)
    for line in """
咸阳 Xianyang 秦 108.75 34.35 capital
雍 Yong 秦 107.4 34.55 city
函谷关 Hangu 秦 110.85 34.45 pass 0 14
武关 Wuguan 秦 110.55 33.5 pass
散关 Sanguan 秦 106.55 34.2 pass -10 10
萧关 Xiaoguan 秦 106.3 36.2 pass
狄道 Didao 秦 103.9 35.35 town
肤施 Fushi 秦 109.9 37.95 city
南郑 Nanzheng 秦 107.0 33.05 city
葭萌 Jiameng 秦 105.75 32.3 town
成都 Chengdu 秦 104.07 30.67 city
江州 Jiangzhou 秦 106.6 29.75 city
宜阳 Yiyang 秦 111.85 34.35 town 0 26
义渠 Yiqu 义渠 107.9 35.9 town
安邑 Anyi 魏 111.2 35.2 city
大梁 Daliang 魏 114.45 34.75 capital
邺 Ye 魏 114.45 36.1 city
朝歌 Zhaoge 魏 114.05 35.55 town
怀 Huai 魏 113.2 35.15 town
新郑 Xinzheng 韩 113.7 34.25 capital
荥阳 Xingyang 韩 113.4 34.8 pass 16 10
阳翟 Yangdi 韩 113.3 34.0 city -10 8
长子 Zhangzi 韩 112.75 36.2 city
长平 Changping 韩 112.95 35.8 town 12 1
天井关 Tianjing 韩 112.7 35.5 pass -36 18
平阳 Pingyang 韩 111.6 36.05 city
宛 Wan 韩 112.5 33.0 city
洛邑 Luoyi 周 112.5 34.68 capital
邯郸 Handan 赵 114.4 36.75 capital
晋阳 Jinyang 赵 112.5 37.75 city
离石 Lishi 赵 111.1 37.5 town
井陉 Jingxing 赵 113.6 37.95 pass
雁门 Yanmen 赵 112.85 39.1 pass
云中 Yunzhong 赵 111.35 40.35 city
代 Dai 赵 114.5 39.85 city
灵寿 Lingshou 中山 114.5 38.35 capital
蓟 Ji 燕 116.35 39.95 capital
武阳 Wuyang 燕 115.5 39.2 city
上谷 Shanggu 燕 115.5 40.6 town
无终 Wuzhong 燕 117.7 40.0 town
令支 Lingzhi 燕 119.0 40.0 town
阳乐 Yangle 燕 120.75 41.32 town
襄平 Xiangping 燕 123.1 41.25 city
临淄 Linzi 齐 118.3 36.85 capital
即墨 Jimo 齐 120.2 36.75 city
莒 Ju 齐 118.85 35.6 city
琅琊 Langya 齐 119.75 35.75 town
高唐 Gaotang 齐 116.3 36.9 town
东阿 Dong'e 齐 116.3 36.2 town
薛 Xue 齐 117.2 34.9 town
曲阜 Qufu 鲁 117.0 35.6 capital
濮阳 Puyang 卫 115.3 35.65 capital
睢阳 Suiyang 宋 115.65 34.35 capital
陶 Tao 宋 115.75 35.05 town
彭城 Pengcheng 宋 117.15 34.2 city
郢 Ying 楚 112.2 30.4 capital
鄢 Yan 楚 112.2 31.65 city
陈 Chen 楚 114.9 33.65 city
上蔡 Shangcai 楚 114.1 33.2 town
寿春 Shouchun 楚 116.75 32.5 city
昭关 Zhaoguan 楚 117.9 31.65 pass
鄂 E 楚 114.75 30.35 town
巫 Wu 楚 109.9 31.1 town
黔中 Qianzhong 楚 110.35 28.75 town
长沙 Changsha 楚 112.95 28.2 city
番阳 Poyang 楚 116.6 28.95 town
广陵 Guangling 楚 119.45 32.45 town
吴 Wu 楚 120.55 31.3 city
会稽 Kuaiji 楚 120.6 30.0 city
郯 Tan 楚 118.35 34.55 town
三危 Sanwei 凶 103.0 36.55 lair
涿鹿 Zhuolu 无 114.75 40.7 gate
""".split(
        '\n'
    )[
        1:-1
    ]
]
BY_NAME = {place.name: place for place in CITIES}
# Where they build otherwise than in the Central Plains, which is seen in their pictures and in the land around them.
LANDS = {
    'West': '咸阳 雍 函谷关 武关 散关 萧关 狄道 肤施 义渠 离石 平阳 晋阳',
    'North': '雁门 云中 代 上谷 蓟 武阳 井陉 灵寿 无终 令支 阳乐 襄平',
    'South': '南郑 葭萌 成都 江州 巫 郢 鄢 寿春 昭关 鄂 黔中 长沙 番阳 广陵 吴 会稽',
    'Coast': '临淄 即墨 莒 琅琊 高唐 郯',
}
LAND_OF = {name: land for land, names in LANDS.items() for name in names.split()}

ROADS = [
    tuple(line.split())
    for line in """
咸阳 雍
雍 散关
散关 南郑
南郑 葭萌
葭萌 成都
葭萌 江州
成都 江州
江州 巫
巫 郢
雍 萧关
雍 狄道
萧关 义渠
咸阳 义渠
咸阳 肤施
咸阳 函谷关
咸阳 武关
武关 宛
函谷关 宜阳
函谷关 安邑
宜阳 洛邑
安邑 平阳
平阳 晋阳
平阳 长子
离石 晋阳
离石 肤施
晋阳 雁门
晋阳 井陉
晋阳 长子
长子 长平
长平 天井关
长子 邯郸
天井关 怀
安邑 怀
洛邑 怀
洛邑 新郑
洛邑 荥阳
荥阳 新郑
荥阳 大梁
怀 朝歌
朝歌 邺
朝歌 濮阳
朝歌 大梁
邺 邯郸
邯郸 灵寿
邯郸 高唐
井陉 灵寿
灵寿 武阳
灵寿 代
武阳 蓟
代 雁门
代 上谷
代 武阳
雁门 云中
云中 肤施
上谷 蓟
蓟 无终
无终 令支
令支 阳乐
阳乐 襄平
蓟 高唐
高唐 临淄
高唐 东阿
东阿 濮阳
东阿 曲阜
临淄 即墨
临淄 莒
即墨 琅琊
莒 琅琊
莒 郯
莒 曲阜
曲阜 薛
曲阜 陶
濮阳 陶
陶 睢阳
陶 大梁
薛 彭城
薛 郯
大梁 睢阳
大梁 新郑
新郑 陈
新郑 阳翟
阳翟 宛
新郑 上蔡
睢阳 彭城
睢阳 陈
彭城 寿春
彭城 郯
郯 广陵
陈 上蔡
陈 寿春
上蔡 宛
上蔡 鄂
宛 鄢
鄢 郢
鄢 南郑
郢 鄂
郢 长沙
郢 黔中
黔中 长沙
黔中 江州
长沙 番阳
鄂 番阳
鄂 昭关
寿春 昭关
昭关 广陵
广陵 吴
吴 会稽
会稽 番阳
狄道 三危
代 涿鹿
""".split(
        '\n'
    )[
        1:-1
    ]
]


def road_points(start, end, steps=14, places=BY_NAME):
    """A gentle curve."""
    p, q = places[start], places[end]
    dx, dy = q.x - p.x, q.y - p.y
    length = math.hypot(dx, dy)
    seed = 7
    for character in start + end:
        seed = seed * 31 + ord(character) & 0xFFFFFFFF
    signed = seed - (seed >> 31 << 32)  # so that some roads swing more than others
    bow, swing = (seed % 1000 / 1000 - 0.5) * 0.14, (math.fmod(signed >> 10, 1000) / 1000 - 0.5) * 0.1
    points = []
    for step in range(steps + 1):
        t = step / steps
        off = length * (bow * math.sin(math.pi * t) + swing * math.sin(2 * math.pi * t))
        points.append((p.x + dx * t - dy / length * off, p.y + dy * t + dx / length * off))
    return points


def road_table(roads, places=BY_NAME):
    text = '# from\tto\tlength (map pixels)\tcurve points x,y ...\n'
    for start, end in roads:
        points = road_points(start, end, 6, places)
        length = sum(math.dist(a, b) for a, b in zip(points, points[1:]))
        curve = ' '.join(f'{nearest(x)},{nearest(y)}' for x, y in points)
        text += f'{start}\t{end}\t{nearest(length)}\t{curve}\n'
    return text
