using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds players in a lobby who stand partly outside the window, or whose ring or pet does.</summary>
static class GuestCheck
{
    /// <summary>Canvas units by which a figure may be outside the window.</summary>
    const float kTolerance = 3;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        bool isWorldVisible = parts.Exists(part => part.InWorld);
        if (!isWorldVisible || Camera.Main is not { } camera) return;
        var toPixels = camera.ToOutput * Renderer.Place.ToPixels;
        var seen = SKRect.Inflate(Renderer.Place.Seen, kTolerance * Screen.PixelScale, kTolerance * Screen.PixelScale);
        var known = GameManager.GetInstance().GameObjectData;
        foreach (var (id, guest) in known.PlayersDict)
        {
            if (!guest.IsAlive()) continue;
            LookAt(guest.Node);
            if (known.PetDict.GetValueOrDefault(id) is { } pet && pet.IsAlive()) LookAt(pet.Node);
        }

        void LookAt(Node standing)
        {
            // Only the figure and its ring are checked. What hangs above them comes and goes.
            foreach (var part in standing.Children.Select(child => child.Get<Graphic>()).OfType<Graphic>())
            {
                if (!part.IsShown || !part.Node.IsActive) continue;
                var extent = part switch
                {
                    Skeleton figure => figure.Body,
                    Image ring => ring.Drawn,
                    _ => SKRect.Empty,
                };
                var box = Painter.ToSkia(part.Placing * toPixels).MapRect(extent);
                if (!extent.IsEmpty && !seen.Contains(box)) findings.Add(new("outside", part.Node, Text: "", By: null, WordCheck.Outside(box), box));
            }
        }
    }
}
