#!/usr/bin/env python3
"""Plays the game from a script: commands as in docs/drive.md.

    tools/drive.py --speed 4 "wait Home_Screen" "tap Play" "shot home.png"

or in Python: game = Game("--speed", "4"); game("wait Home_Screen"); print(game("state")["scene"])
"""
import json
import pathlib
import subprocess
import sys


class Game:
    """A running game without a window. A command that fails raises RuntimeError."""

    def __init__(self, *options):
        play = pathlib.Path(__file__).parent.parent / "play"
        self.process = subprocess.Popen([play, "--drive", "--headless", *options], stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True)

    def __call__(self, command):
        self.process.stdin.write(command + "\n")
        self.process.stdin.flush()
        line = self.process.stdout.readline()
        if not line:
            raise RuntimeError("the game has ended")
        answer = json.loads(line)
        if not answer.pop("ok"):
            raise RuntimeError(f"{command}: {answer['error']}")
        return answer

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self.process.stdin.close()
        self.process.wait(30)


if __name__ == "__main__":
    first = 1
    while first < len(sys.argv) and sys.argv[first].startswith("--"):
        first += 2 if sys.argv[first] in ("--server", "--data", "--scene", "--speed", "--seed", "--clock") else 1
    with Game(*sys.argv[1:first]) as game:
        for command in sys.argv[first:]:
            print(json.dumps(game(command), ensure_ascii=False))
