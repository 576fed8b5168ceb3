namespace Client;

/// <summary>
/// Passes taps on to the figure or the usable furniture that is in front, since the joystick covers the whole lobby. Taps that move the joystick don't count.
/// </summary>
public sealed class LobbyTaps : Component
{
    protected override void OnPointerClick(Pointer p)
    {
        if (Camera.Main is not { } camera) return;
        var place = camera.ToWorld(p.Position);
        var furniture = Array.Find(Scenes.FindAll<InteractableBase>(), item => item.CanUse && item.Covers(place));
        // The local player's figure is left out: it has no card, and stands in front of the furniture that the player wants to use.
        var figure = GameManager.GetInstance().GameObjectData.PlayersDict.Values
            .Where(figure => figure.IsAlive() && !figure.mainPlayer && figure.Covers(place)).MinBy(figure => figure.Node.WorldPosition.Y);
        // What stands lower on the screen is in front.
        if (furniture != null && (figure == null || furniture.Node.WorldPosition.Y < figure.Node.WorldPosition.Y)) furniture.OnTapped();
        else figure?.ShowPlayerProfileScreen();
    }
}
