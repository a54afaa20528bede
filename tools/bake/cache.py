"""Baked files, each named by the hash of all that it is made from. Several builds may share one folder, even at the
same time, and it may be deleted whenever none is running."""
import hashlib
import os
import sys
from concurrent.futures import ThreadPoolExecutor, as_completed


class Cache:
    def __init__(self, folder):
        self.folder = folder
        self.missing = {}

    def ask(self, name, sources, make, effort=0):
        """Where the file will be after bake(). `make` gives its bytes; `effort` is a guess in seconds."""
        path = self.folder / hashlib.sha1('\0'.join(sources).encode()).hexdigest()
        if not path.exists():
            self.missing.setdefault(path, (effort, name, make))
        return path

    def bake(self):
        """Makes what is missing, the longest first so that no core waits at the end."""
        self.folder.mkdir(parents=True, exist_ok=True)
        jobs = sorted(self.missing.items(), key=lambda job: -job[1][0])
        with ThreadPoolExecutor(len(os.sched_getaffinity(0))) as pool:
            names = {pool.submit(store, path, make): name for path, (_, name, make) in jobs}
            try:
                for job in as_completed(names):
                    if job.exception():
                        sys.exit(f'cannot bake {names[job]}: {job.exception()}')
            finally:
                pool.shutdown(cancel_futures=True)


def store(path, make):
    if path.exists():  # another build was faster
        return
    beside = path.with_suffix(f'.{os.getpid()}')
    beside.write_bytes(make())
    beside.replace(path)
