using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds steps of a tutorial in which every target is at least partly outside the window and no arrow leads to one.</summary>
static class TargetCheck
{
    /// <summary>Share of a target and its health bar that may be outside the window.</summary>
    const float kMaxOutside = 0.1f;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        bool isTutorialWithoutArrow = PWTutorialGameManager.Instance is { srTargetSpotArrow.Goal: null };
        bool isWorldVisible = parts.Exists(part => part.InWorld);
        if (!isTutorialWithoutArrow || !isWorldVisible) return;
        Finding? mostVisible = null;
        foreach (var toy in Toy.All.Where(toy => toy.Health is { Current: > 0, IgnoresDamage: false }))
        {
            var box = ReachOf(toy, parts);
            float share = box.IsEmpty ? 1 : WordCheck.Outside(box);
            if (mostVisible is null || share < mostVisible.Share) mostVisible = new("outside", toy.Node, Text: "", By: null, share, box);
        }
        if (mostVisible is { Share: > kMaxOutside }) findings.Add(mostVisible);
    }

    static SKRect ReachOf(Toy toy, List<FramePart> parts)
    {
        var box = SKRect.Empty;
        foreach (var part in parts)
        {
            if (part.Graphic is Particles || !Elements.IsAtOrBelow(part.Graphic.Node, toy.Node)) continue;
            box = box.IsEmpty ? part.Reach : SKRect.Union(box, part.Reach);
        }
        return box;
    }
}
