/*
 * Registers two drive commands: one chooses a tutorial through the shared settings, requests its
 * scene and can jump to a step over several frames, the other acts at once on the lesson that is
 * running.
 */
using Client;
using Engine;
using VelMora.Core;

namespace Quorrels;

/// <summary>Opens any of the lessons, and knocks their toys over.</summary>
static class LessonCommands
{
    const float kPatience = 90;

    internal static void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        // An empty rest still splits into one empty word, so words[0] exists even for a bare
        // command.
        commands["lesson"] = line => Open(line.Rest.Split(' '));
        commands["topple"] = _ =>
        {
            (Scenes.Find<Lesson>() ?? throw new DriveException("no lesson runs")).KillAllZombies();
            return [];
        };
    }

    static IEnumerable<object?> Open(string[] words)
    {
        var (which, from) = (words[0], words.ElementAtOrDefault(1) ?? "");
        var step = FTUE_STEPS.NONE;
        // Checked before the settings change, so a misspelt step leaves them and the scene alone.
        if (from.Length > 0 && !Enum.TryParse(from, out step)) throw new DriveException($"there is no step {from}");
        (GameSettingsManager.ConfigDetails.OldFTUE, GameSettingsManager.ConfigDetails.NewFTUE) = (which == "short", which != "short");
        GameManager.GetInstance().QuorrelTutorialScene(false, which == "rumble");
        if (step == FTUE_STEPS.NONE) yield break;
        // The jump waits until the manager exists and has left NONE by itself.
        var patience = new Patience(kPatience);
        while (Scenes.Find<FTUEManagerScript>() is not { currStape: not FTUE_STEPS.NONE }) yield return patience.IsOver ? throw new DriveException("the short lesson did not begin") : null;
        Scenes.Find<FTUEManagerScript>()!.ShowFTUE(step);
    }
}
