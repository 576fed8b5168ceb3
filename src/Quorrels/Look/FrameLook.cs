using Engine;

namespace Quorrels;

/// <summary>Checks whether the player can read, press and see everything on the screen that they need.</summary>
static class FrameLook
{
    /// <summary>Number of times that the screen is checked again to see whether a fault stays.</summary>
    const int kRechecks = 4;

    /// <summary>Adds all faults on the screen to the findings. Takes one frame, or up to the given time if there are faults.</summary>
    /// <param name="seconds">Time for which a fault must stay to count; 0 to count all.</param>
    internal static IEnumerable<object?> Look(float seconds, List<Finding> findings)
    {
        // Drawing loads all images and measures the figures. Their names move above the hats in the next frame.
        Renderer.Draw();
        yield return null;
        findings.AddRange(FindFaults());
        if (seconds <= 0) yield break;
        double begin = Clock.AppNow, gameBegin = Clock.Now;
        // A single check at the end isn't enough: a text may slide out from behind a panel, and be on its way back by then.
        for (int check = 1; check <= kRechecks && findings.Count > 0; check++)
        {
            // In a long frame, game time advances less than app time. Both must pass, or things that move would seem to stand still.
            // While the game is paused, only app time passes.
            float checkAfter = seconds * check / kRechecks;
            while (Clock.AppNow < begin + checkAfter || (Clock.Speed > 0 && Clock.Now < gameBegin + checkAfter)) yield return null;
            Renderer.Draw();
            var later = FindFaults();
            findings.RemoveAll(finding => !later.Exists(finding.IsSameAs));
        }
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
