"""A change to a source makes exactly what comes from it be baked again, a mistake is named with its line, and no icon
is baked in vain."""
import re
import shutil
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

PROJECT = Path(__file__).resolve().parents[2]
LIST_WITHOUT_BAKING = "import runpy; print(*runpy.run_path('__main__.py')['list_all']('cache').lines, sep='', end='')"


class Bake(unittest.TestCase):
    def setUp(self):
        self.copy = Path(self.enterContext(tempfile.TemporaryDirectory()))
        for folder in 'content', 'tools/bake':
            shutil.copytree(PROJECT / folder, self.copy / folder)

    def run_listing(self):
        return subprocess.run([sys.executable, '-B', '-c', LIST_WITHOUT_BAKING], cwd=self.copy / 'tools/bake',
                              capture_output=True, encoding='utf-8')

    def entries(self):
        return set(self.run_listing().stdout.splitlines())

    def change(self, file, old, new):
        path = self.copy / 'content' / file
        path.write_text(path.read_text('utf-8').replace(old, new, 1), 'utf-8')

    def test_only_what_has_changed_is_baked_again(self):
        before = self.entries()
        self.change('art/ui/panel.svg', '</svg>', '<circle r="9"/></svg>')
        self.change('art/icons/fang.svg', '</svg>', '<circle r="9"/></svg>')
        self.change('audio/effects.sh', 'fx_CANCEL() {', 'fx_CANCEL() { :;')
        self.change('audio/music/09.abc', 'T:', 'T:The ')
        self.assertEqual({line.split('\t')[1] for line in self.entries() - before},
                         {'ui/panel', 'ui/panel@2', 'icon/fang', 'icon/fang@2', 'Shape/Icon/fang', 'Sound/CANCEL',
                          'Sound/09'})

    def test_a_picture_without_a_source_is_named(self):
        self.change('pictures.tsv', 'turn\n', 'turn\nShape/Face/nobody\tportrait\t无名\n')
        result = self.run_listing()
        self.assertNotEqual(result.returncode, 0)
        self.assertRegex(result.stderr, 'pictures.tsv:3: cannot draw Shape/Face/nobody.*无名')

    def test_every_icon_is_named_by_a_template_a_table_or_the_program(self):
        sources = [PROJECT / 'content/pictures.tsv', *PROJECT.glob('content/views/**/*.xml')]
        for folder in PROJECT.iterdir():
            if folder.name not in ('build', 'content', 'tests') and not folder.name.startswith('.'):
                sources += [*folder.glob('**/*.cpp'), *folder.glob('**/*.h')]
        text = re.sub(r' sample[\w-]*="[^"]*"', '', '\n'.join(path.read_text('utf-8') for path in sources))
        names = set(re.findall(r'["/|\t]([\w-]+)(?=["|.])', text))
        self.assertEqual({path.stem for path in PROJECT.glob('content/art/icons/*.svg')} - names, set())

    def test_a_portrait_that_no_rider_can_wear_is_named(self):
        self.change('art/figures/dress.tsv', 'head\tcrown-gold', 'head\tcrown-silver')
        result = self.run_listing()
        self.assertNotEqual(result.returncode, 0)
        self.assertIn('dress.tsv: no row says what a rider wears for head=crown-gold', result.stderr)


unittest.main()
