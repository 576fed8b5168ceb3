using System.Text.Json.Nodes;

namespace Quorrels;

/// <summary>The command <c>look [SECONDS] [FILE]</c>, which lists what the player can't read, press or see on the screen.</summary>
static class LookCommand
{
    internal static void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands) => commands["look"] = Look;

    static IEnumerable<object?> Look(DriveLine line)
    {
        bool hasTime = line.HasNumberAt(0);
        float seconds = hasTime ? line.Number(0) : 0;
        string fileAfterTime = line.Count > 1 ? line[1] : "";
        string file = hasTime ? fileAfterTime : line.Rest;
        var findings = new List<Finding>();
        foreach (var frame in FrameLook.Look(seconds, findings)) yield return frame;
        if (file != "") MarkedShot.Save(file, findings);
        yield return new JsonObject { ["findings"] = new JsonArray([.. findings.Select(finding => finding.ToJson())]) };
    }
}
