using System.Diagnostics;
using Arena;
using Bench;
using Engine;

// Measures the game and compares it with budgets. Times of frames are relative to those of a reference scene. Each part has a process of its own, so that
// none inherits another's garbage.
if (args is not [var part])
{
    string[] parts =
    [
        "scenes", "shop", "friends", "lobby", "team", "voices", "crowd", "mansion", "prison", "lava", "bombs", "doll", "carving", "island", "program",
        "royale", "rooms",
    ];
    int exitCode = 0;
    foreach (string each in parts) exitCode = Math.Max(exitCode, RunAlone(each));
    return exitCode;
}

switch (part)
{
    case "server": // started by the part "rooms"
        await HundredRooms.Serve();
        return 0;
    case "talkers": // started by the part "voices"
        await Talker.TalkAll();
        return 0;
    case "rooms":
        return HundredRooms.Run() ? 0 : 1;
}

var data = Directory.CreateTempSubdirectory("quorrels-bench");
bool isGood = part switch
{
    "program" => RealProgram.Run(data.FullName),
    "royale" => RealProgram.RunRoyale(data.FullName),
    _ => RunInWindow(data.FullName),
};
data.Delete(recursive: true);
return isGood ? 0 : 1;

static int RunAlone(string part)
{
    using var process = Process.Start("dotnet", [typeof(Measure).Assembly.Location, part]);
    process.WaitForExit();
    return process.ExitCode == 0 ? 0 : 1;
}

bool RunInWindow(string data)
{
    System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(Brawl).TypeHandle); // so that templates find the arena's components
    Tarsel.Logging.DebugLogger.SetLogLevel(Tarsel.Logging.DebugLogLevel.None);
    App.Start(new AppOptions(Quorrels.Folders.FindContent(), data, Seed: 1));
    Clock.Rate = 60;
    GameWindow.Resize(1280, 720);
    try
    {
        using var reference = new ReferenceScene(Renderer.Context);
        var measure = new Measure(reference);
        if (part == "scenes") return RunScenes(measure);
        using var matches = new Matches();
        return part switch
        {
            "shop" => Matches.Shop(measure),
            "friends" => Matches.Friends(measure),
            "lobby" => matches.Lobby(measure),
            "team" => matches.Team(measure),
            "voices" => matches.Voices(measure),
            "mansion" => matches.Mansion(measure),
            "prison" => matches.Prison(measure),
            "lava" => matches.Lava(measure),
            "bombs" => matches.Bombs(measure),
            "doll" => matches.Doll(measure),
            "carving" => matches.Carving(measure),
            "island" => matches.Island(measure),
            _ => matches.Crowd(measure),
        };
    }
    finally { App.Quit(); }
}

static bool RunScenes(Measure measure)
{
    // Draws as much as the reference scene, but with nodes.
    var drawing = BenchScenes.Drawing();
    bool isDrawingGood = measure.Run("the same as nodes", Measure.kBudgetWithDrawing);
    drawing.Destroy();
    var figures = BenchScenes.Figures();
    bool areFiguresGood = measure.Run("forty figures", budget: .7f);
    figures.Destroy();
    _ = Scenes.Load("sandbox");
    App.Advance(seconds: 5);
    App.Tidy(); // as the game does behind its loading screen
    // The camera follows a bot, since nobody moves the player's own character, which comes first.
    Scenes.Find<FollowCamera>()!.Target = Scenes.Find<Brawl>()!.Fighters[1].Character;
    bool isBrawlGood = measure.Run("a brawl of eight", Measure.kBudgetWithDrawing);
    return isDrawingGood && areFiguresGood && isBrawlGood;
}
