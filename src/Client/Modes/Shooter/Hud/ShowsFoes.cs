namespace Client;

/// <summary>What lies over the fight lets through whom I want to see: whom I aim at, and who aims at me.</summary>
public sealed class ShowsFoes : Component
{
    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        mFade.GiveWay(place.Contains(Pointer.Main.Position) || HidesAnEnemy(place));
    }

    static bool HidesAnEnemy(Box place)
    {
        if (Camera.Main is not { } camera) return false;
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
            if (figure is PWPlayerController { InputController: { } who } player && player.IsAlive() && who.PlayerNameBar.IsActive
                && !who.Player.IsOnMySide() && place.Contains(camera.ToScreen(who.WeaponAttachment.WorldPosition))) return true;
        return false;
    }
}
