namespace Client;

/// <summary>Opens the card of a figure that is tapped, unless the tap was on a button.</summary>
public sealed class FigureTaps : Component
{
    [Field] Graphic mFloor = null!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Ignores taps while the player is in a vent, and in rounds where something covers the figures.</summary>
    protected override void OnFrame() =>
        mFloor.Touchable = Game.GetMyClassicFigure()?.VentId is null && MatchFamilies.Current is not { CoversFigures: true };

    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        var tapped = Game.ClassicPeople().Where(figure => figure.Covers(place));
        var inFront = tapped.MinBy(figure => figure.Node.WorldPosition.Y);
        inFront?.ShowPlayerProfileScreen();
    }
}
