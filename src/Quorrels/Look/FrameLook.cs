using Engine;

namespace Quorrels;

/// <summary>Checks whether the player can read, press and see everything on the screen that they need.</summary>
static class FrameLook
{
    /// <summary>Adds all faults on the screen to the findings. Takes one frame, or the given time if there are faults.</summary>
    /// <param name="seconds">Time after which a fault must still be there to count; 0 to count all.</param>
    internal static IEnumerable<object?> Look(float seconds, List<Finding> findings)
    {
        // Drawing loads all images and puts the names above the hats.
        Renderer.Draw();
        yield return null;
        findings.AddRange(FindFaults());
        if (seconds <= 0 || findings.Count == 0) yield break;
        // In a long frame, game time advances less than app time. Both must pass, or things that move would seem to stand still.
        // While the game is paused, only app time passes.
        double end = Clock.AppNow + seconds, gameEnd = Clock.Now + seconds;
        while (Clock.AppNow < end || (Clock.Speed > 0 && Clock.Now < gameEnd)) yield return null;
        Renderer.Draw();
        var later = FindFaults();
        findings.RemoveAll(finding => !later.Exists(finding.IsSameAs));
    }

    static List<Finding> FindFaults()
    {
        var findings = new List<Finding>();
        var me = PlayerFigures.Me;
        var (parts, letters) = PictureCheck.Run(findings, me);
        WordCheck.Run(parts, findings, me);
        PlateCheck.Run(parts, letters, findings);
        ButtonCheck.Run(parts, findings);
        RingCheck.Run(findings);
        ListCheck.Run(parts, findings);
        TargetCheck.Run(parts, findings);
        GuestCheck.Run(parts, findings);
        if (PlayerFigures.IsMeOutOfView) findings.Add(new("outside", me!, Text: "", By: null, Share: 1, Box: default));
        return findings;
    }
}
