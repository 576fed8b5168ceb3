namespace Client;

/// <summary>What drive mode can do in the scenes that need no room: open one, knock its toys over, and fill the arena.</summary>
static class LessonCommands
{
    internal static readonly IReadOnlyDictionary<string, Func<string, IEnumerable<string?>>> All = new Dictionary<string, Func<string, IEnumerable<string?>>>
    {
        ["lesson"] = words => Open(words.Split(' ')),
        ["topple"] = _ => Topple(),
        ["try"] = words => Try(words.Split(' ')),
        ["bots"] = _ => Crowd(),
    };

    static GameManager Game => GameManager.GetInstance();

    static IEnumerable<string?> Open(string[] words)
    {
        var (which, from) = (words[0], words.ElementAtOrDefault(1) ?? "");
        var step = FTUE_STEPS.NONE;
        if (from.Length > 0 && !Enum.TryParse(from, out step)) yield return $"there is no step {from}";
        (GameSettingsManager.ConfigDetails.OldFTUE, GameSettingsManager.ConfigDetails.NewFTUE) = (which == "short", which != "short");
        Game.QuorrelTutorialScene(false, which == "rumble");
        if (step == FTUE_STEPS.NONE) yield break;
        while (Scenes.Find<FTUEManagerScript>() is not { currStape: not FTUE_STEPS.NONE }) yield return null;
        Scenes.Find<FTUEManagerScript>()!.ShowFTUE(step);
    }

    static IEnumerable<string?> Topple()
    {
        if (Scenes.Find<Lesson>() is { } lesson) lesson.KillAllZombies();
        else yield return "no lesson runs";
    }

    static IEnumerable<string?> Crowd()
    {
        if (TryHeroZombieManagerScript.instance is { } arena) arena.SpawnBots();
        else yield return "no hero is on trial";
    }

    /// <summary>Only against zombies he also has his super weapon.</summary>
    static IEnumerable<string?> Try(string[] words)
    {
        while (Game.HeroManager is null || Scenes.Active == "Scene_Boot") yield return null;
        (Game.IsZombieMode, Game.pWPlayerConfig) = (words.Contains("zombies"), Game.HeroManager.BuildPlayerHero(words[0], "", null));
        Game.QuorrelTryHeroScene();
    }
}
