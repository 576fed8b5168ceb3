namespace Client;

/// <summary>Passes taps on to usable furniture or figures, since the joystick covers the whole stage. Taps that move it don't count.</summary>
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
