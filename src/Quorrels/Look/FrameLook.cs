using Engine;

namespace Quorrels;

/// <summary>Looks at the picture as the player does: can he read, press and see what he must?</summary>
static class FrameLook
{
    /// <summary>Takes a frame or, if it must still be so after some time, that time.</summary>
    /// <param name="seconds">Whatever passes by meanwhile is no fault.</param>
    internal static IEnumerable<object?> Look(float seconds, List<Finding> findings)
    {
        // all pictures are read, and names find their place above the hats
        Renderer.Draw();
        yield return null;
        findings.AddRange(Now());
        if (seconds <= 0 || findings.Count == 0) yield break;
        // of a long frame the game counts only a part, and what moves in it would seem to stand still
        double end = Clock.AppNow + seconds, gameEnd = Clock.Now + seconds;
        while (Clock.AppNow < end || (Clock.Speed > 0 && Clock.Now < gameEnd)) yield return null;
        Renderer.Draw();
        var later = Now();
        findings.RemoveAll(finding => !later.Exists(finding.IsSameAs));
    }

    static List<Finding> Now()
    {
        var findings = new List<Finding>();
        var me = People.Me;
        var (parts, letters) = PictureCheck.Run(findings, me);
        WordCheck.Run(parts, findings, me);
        PlateCheck.Run(parts, letters, findings);
        ButtonCheck.Run(parts, findings);
        RingCheck.Run(findings);
        ListCheck.Run(parts, findings);
        TargetCheck.Run(parts, findings);
        GuestCheck.Run(parts, findings);
        if (People.AmILost) findings.Add(new("outside", me!, "", null, 1, default));
        return findings;
    }
}
