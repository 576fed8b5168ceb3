namespace Client;

/// <summary>Opens the card of a figure that is tapped, unless the tap was on a button.</summary>
public sealed class FigureTaps : Component
{
    [Field] Graphic mFloor = null!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Ignores taps while the player needs them for something else: to choose the way in a vent, or to play certain rounds.</summary>
    protected override void OnFrame() =>
        mFloor.Touchable = Game.GetMyClassicFigure()?.VentId is null && MatchFamilies.Current is not { CoversFigures: true };

    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        Game.ClassicPeople().Where(figure => figure.Covers(place))
            .MinBy(figure => figure.Node.WorldPosition.Y)?.ShowPlayerProfileScreen();
    }
}
