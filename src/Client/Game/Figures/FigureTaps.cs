using Protocol.Rooms;

namespace Client;

/// <summary>A tap beside all buttons goes to the figure below it: his card opens.</summary>
public sealed class SRPlayerTaps : Component
{
    protected override void OnPointerClick(Pointer p)
    {
        var game = GameManager.GetInstance();
        // Over a biscuit every touch carves.
        if (Camera.Main is not { } camera || game.GameData.Game is { CurrentSquidGame: SquidGameType.HONEYCOMB }) return;
        var place = camera.ToWorld(p.Position);
        game.SRFigures().Where(figure => figure.Covers(place)).MinBy(figure => figure.Node.WorldPosition.Y)?.ShowPlayerProfileScreen();
    }
}
