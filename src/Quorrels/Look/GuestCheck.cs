using Client;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds who waits for a match and stands outside the window, be it only with his feet, his ring or his pet.</summary>
static class GuestCheck
{
    /// <summary>Units of the canvas that nobody misses.</summary>
    const float kLittle = 3;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        bool isStageInUse = parts.Exists(part => part.InWorld);
        if (!isStageInUse || Camera.Main is not { } camera) return;
        var toPixels = camera.Seeing * Renderer.Place.ToPixels;
        var seen = SKRect.Inflate(Renderer.Place.Seen, kLittle * Screen.PixelScale, kLittle * Screen.PixelScale);
        var known = GameManager.GetInstance().GameObjectData;
        foreach (var (id, guest) in known.PlayersDict)
        {
            if (!guest.IsAlive()) continue;
            LookAt(guest.Node);
            if (known.PetDict.GetValueOrDefault(id) is { } pet && pet.IsAlive()) LookAt(pet.Node);
        }

        void LookAt(Node standing)
        {
            // what hangs above him comes and goes
            foreach (var part in standing.Children.Select(child => child.Get<Graphic>()).OfType<Graphic>().Where(part => part.IsShown && part.Node.IsActive))
            {
                var extent = part is Skeleton figure ? figure.Body : part is Image ring ? ring.Drawn : SKRect.Empty;
                var box = Painter.ToSkia(part.Placing * toPixels).MapRect(extent);
                if (!extent.IsEmpty && !seen.Contains(box)) findings.Add(new("outside", part.Node, "", null, WordCheck.Outside(box), box));
            }
        }
    }
}
