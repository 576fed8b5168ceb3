namespace Client;

/// <summary>A tap beside all buttons goes to the figure below it: his card opens.</summary>
public sealed class FigureTaps : Component
{
    [Field] Graphic mFloor = null!;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Whoever sits in the pipes taps the arrows there, and at the biscuit its tins.</summary>
    protected override void OnFrame() =>
        mFloor.Touchable = Game.GetMyClassicFigure()?.VentId is null && MatchFamilies.Current is not { CoversPeople: true };

    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        Game.ClassicPeople().Where(figure => figure.Covers(place))
            .MinBy(figure => figure.Node.WorldPosition.Y)?.ShowPlayerProfileScreen();
    }
}
