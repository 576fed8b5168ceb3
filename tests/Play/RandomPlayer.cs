using System.Text.Json.Nodes;

namespace Play;

/// <summary>Plays at random: taps buttons, types nonsense, moves the clock forward and joins matches.</summary>
sealed class RandomPlayer(PlayedGame game, int seed, bool hasTrouble)
{
    /// <summary>
    /// Number of acts in a row during which a loading screen may stay open. After that, the game counts as stuck. An act takes at least 0.1 seconds.
    /// </summary>
    const int kMostWaits = 900;

    static readonly string[] sMatches =
    [
        "QVTDM", "QVBR", "QVTDM_2V2", "QVME", "ZOMD", "EVT-LAMPS", "QVYARD", "QVISLE", "MURDER_MYSTERY", "HIDE_N_SEEK", "COPS_N_ROBBERS",
    ];

    static readonly string[] sKeys = ["Escape", "Escape", "Escape", "Escape", "Return", "Space", "Tab", "E", "Q", "R", "M", "W", "A", "S", "D", "1", "2"];
    static readonly string[] sWords = ["abc", "<b>x</b>", "{0}", "12345678", "ü😀"];
    static readonly string[] sTroubles = ["net off", "net delay 800", "net lose 40", "net lose 100 replies"];

    readonly Random mChance = new(seed);
    readonly Queue<string> mLastCommands = new();

    public async Task Act(int times)
    {
        int waits = 0;
        int troubleEnd = 0;
        for (int act = 0; act < times; act++)
        {
            try
            {
                var state = await game.State();
                waits = IsWaiting(state) ? waits + 1 : 0;
                Assert.True(waits < kMostWaits, $"{state["screens"]} stayed after {string.Join(", ", mLastCommands)}");
                if (hasTrouble && act == troubleEnd) await Try("net on");
                if (hasTrouble && mChance.Next(70) == 0)
                {
                    await Try(Any(sTroubles));
                    troubleEnd = act + mChance.Next(5, 60);
                }
                await Do(state);
                if (hasTrouble && mChance.Next(1200) == 0) await StartAgain();
            }
            catch (InvalidOperationException) when (game.HasQuit)
            {
                // The player has quit the game by chance.
                await StartAgain();
            }
        }
    }

    async Task Do(JsonObject state)
    {
        bool isInMatch = state["room"] is not null && (string)state["scene"]! is not ("Scene_MainMenu" or "Scene_Lobby");
        int dice = mChance.Next(1000);
        // Of 1000 acts, about 800 are taps, 130 keys, 30 drags, 25 typed texts and 5 changes of the clock. In 10 cases, the game is minimised for a while.
        // The autopilot is only switched on in shooter matches that aren't about to end. Other matches don't report the seconds left under "room".
        if (!isInMatch && !IsWaiting(state) && dice < 8) await Try($"match {Any(sMatches)}");
        else if (isInMatch && (int?)state["room"]!["left"] > 5 && dice < 20) await Try("bot on");
        else if (dice < 800) await TapSomething();
        else if (dice < 830) await Try($"drag {Place()} {Place()} 0.3");
        else if (dice < 960) await Try($"key {Any(sKeys)}");
        else if (dice < 985) await Try($"type {Any(sWords)}");
        else if (dice < 990) await Try($"clock +{Any([60, 3600, 90000])}");
        else
        {
            await Try("minimise");
            await Try("run 5");
            await Try("restore");
        }
        await Try($"run 0.{mChance.Next(1, 9)}");
    }

    async Task TapSomething()
    {
        var buttons = (await game.Do("tree"))["nodes"]!.AsArray().Where(node => node!["box"] is not null && IsButton((string)node["is"]!)).ToList();
        bool tapsAnywhere = buttons.Count == 0 || mChance.Next(12) == 0;
        string place = tapsAnywhere ? Place() : PlayedGame.MiddleOf(Any(buttons)!["box"]!);
        await Try($"tap {place}");
    }

    async Task StartAgain()
    {
        await game.KillAndStartAgain();
        await game.Wait("Scene_MainMenu", 120);
    }

    /// <summary>Runs a command that the game may refuse.</summary>
    async Task Try(string command)
    {
        mLastCommands.Enqueue(command);
        if (mLastCommands.Count > 20) mLastCommands.Dequeue();
        try { await game.Do(command); }
        catch (CommandRefusedException) { }
    }

    static bool IsWaiting(JsonObject state) => ((string?)state["screens"]!.AsArray().FirstOrDefault() ?? "").Contains("Loading", StringComparison.Ordinal);
    static bool IsButton(string kind) => kind.Contains("Button") || kind.Contains("Toggle");
    string Place() => $"{mChance.Next(1920)} {mChance.Next(1080)}";
    T Any<T>(IReadOnlyList<T> of) => of[mChance.Next(of.Count)];
}
