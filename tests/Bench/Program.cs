using Arena;
using Bench;
using Engine;

System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(Brawl).TypeHandle); // so that templates find the arena

Tarsel.Logging.DebugLogger.SetLogLevel(Tarsel.Logging.DebugLogLevel.None);

// Measures speed against the budgets, as shares of one yardstick frame.
var content = new DirectoryInfo(AppContext.BaseDirectory);
while (!File.Exists(Path.Combine(content.FullName, "Quorrels.slnx"))) content = content.Parent!;
var data = Directory.CreateTempSubdirectory("quorrels-bench");
App.Start(new AppOptions(Path.Combine(content.FullName, "content"), data.FullName, Seed: 1));
Clock.Rate = 60;
GameWindow.Resize(1280, 720);

bool isGood = true;
using (var reference = new ReferenceScene(Renderer.Context))
{
    var measure = new Measure(reference);
    foreach (var (name, make, budget) in (ReadOnlySpan<(string, Func<Node>, float?)>)
        [
            ("the same as nodes", BenchScenes.Drawing, 1.6f),
            ("forty figures", BenchScenes.Figures, .7f),
        ])
    {
        var scene = make();
        isGood &= measure.Run(name, budget);
        scene.Destroy();
    }
    _ = Scenes.Load("sandbox");
    App.Advance(5);
    Scenes.Find<FollowCamera>()!.Target = Scenes.Find<Brawl>()!.Fighters[1].Character;
    isGood &= measure.Run("a brawl of eight", 1.6f);
    isGood &= TeamMatch.Run(measure, Path.Combine(content.FullName, "content"), data.FullName);
}
App.Quit();
data.Delete(true);
return isGood ? 0 : 1;
