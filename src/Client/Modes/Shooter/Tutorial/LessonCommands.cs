namespace Client;

/// <summary>
/// Drive-mode commands for the tutorials and the practice arena, which need no room. They open these scenes, knock out the toys that are the tutorial's
/// opponents, and add practice bots to the arena.
/// </summary>
static class LessonCommands
{
    /// <summary>Each command yields null to wait for the next frame, or the reason why it has failed, which ends the command.</summary>
    internal static readonly IReadOnlyDictionary<string, Func<string, IEnumerable<string?>>> All = new Dictionary<string, Func<string, IEnumerable<string?>>>
    {
        ["lesson"] = words => Open(words.Split(' ')),
        ["topple"] = _ => Topple(),
        ["try"] = words => Try(words.Split(' ')),
        ["bots"] = _ => Crowd(),
    };

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// Opens a tutorial. The first word selects it: "rumble" for the tutorial of Team Rumble, "short" for the older short tutorial, anything else for the usual
    /// one. For the short tutorial, a second word can name the step at which it begins.
    /// </summary>
    static IEnumerable<string?> Open(string[] words)
    {
        string which = words[0];
        string stepName = words.ElementAtOrDefault(1) ?? "";
        var step = FTUE_STEPS.NONE;
        if (stepName.Length > 0 && !Enum.TryParse(stepName, out step))
        {
            yield return $"there is no step {stepName}";
            yield break;
        }
        GameSettingsManager.ConfigDetails.OldFTUE = which == "short";
        GameSettingsManager.ConfigDetails.NewFTUE = which != "short";
        Game.QuorrelTutorialScene(isTryHero: false, isRumble: which == "rumble");
        if (step == FTUE_STEPS.NONE) yield break;
        while (!HasBegun()) yield return null;
        Scenes.Find<FTUEManagerScript>()!.ShowFTUE(step);

        static bool HasBegun() => Scenes.Find<FTUEManagerScript>() is { currStape: not FTUE_STEPS.NONE };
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

    /// <summary>Opens the arena to try a hero, or Zombie Mode if the second word is "zombies".</summary>
    static IEnumerable<string?> Try(string[] words)
    {
        while (Game.HeroManager is null || Scenes.Active == "Scene_Boot") yield return null;
        Game.IsZombieMode = words.Contains("zombies");
        Game.pWPlayerConfig = Game.HeroManager.BuildPlayerHero(words[0], skinId: "", itemInventory: null);
        Game.QuorrelTryHeroScene();
    }
}
