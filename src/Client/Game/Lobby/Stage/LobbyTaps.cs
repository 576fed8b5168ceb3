namespace Client;

/// <summary>The stick lies over the whole stage; a tap that does not move it goes on to the lit furniture or the figure below the finger.</summary>
public sealed class LobbyTaps : Component
{
    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        if (Array.Find(Scenes.FindAll<InteractableBase>(), item => item.CanUse && item.Covers(place)) is { } lit)
        {
            lit.OnTapped();
            return;
        }
        GameManager.GetInstance().GameObjectData.PlayersDict.Values
            .Where(figure => figure.IsAlive() && figure.Covers(place)).MinBy(figure => figure.Node.WorldPosition.Y)?.ShowPlayerProfileScreen();
    }
}
