using System.Text.Json.Nodes;
using Engine;

namespace Quorrels;

/// <summary>Lists what the player can't read, press or see in this picture.</summary>
static class LookCommand
{
    internal static void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands) => commands["look"] = Look;

    static IEnumerable<object?> Look(DriveLine line)
    {
        Renderer.Draw();
        yield return null;
        var findings = FrameLook.Now();
        if (line.HasNumberAt(0) && findings.Count > 0)
        {
            // what passes by is no fault
            for (var end = Clock.AppNow + line.Number(0); Clock.AppNow < end;) yield return null;
            var later = FrameLook.Now();
            findings = later.FindAll(finding => findings.Exists(finding.IsSameAs));
        }
        var file = line.HasNumberAt(0) ? line.Count > 1 ? line[1] : "" : line.Rest;
        if (file != "") MarkedShot.Save(file, findings);
        yield return new JsonObject { ["findings"] = new JsonArray([.. findings.Select(finding => finding.ToJson())]) };
    }
}
