namespace Client;

/// <summary>The stick lies over the whole stage; a tap that does not move it goes on to the figure below the finger.</summary>
public sealed class LobbyTaps : Component
{
    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        GameManager.GetInstance().GameObjectData.PlayersDict.Values
            .Where(figure => figure.IsAlive() && figure.Covers(place)).MinBy(figure => figure.Node.WorldPosition.Y)?.ShowPlayerProfileScreen();
    }
}
