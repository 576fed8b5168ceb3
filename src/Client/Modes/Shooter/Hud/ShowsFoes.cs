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

    /// <summary>I have an enemy before my eyes.</summary>
    public static bool IsFoeInSight => IsFoe(at => EdgeArrow.IsSeen(at, 0));

    static bool HidesAnEnemy(Box place) => Camera.Main is { } camera && IsFoe(at => place.Contains(camera.ToScreen(at)));

    static bool IsFoe(Func<Vector2, bool> isThere)
    {
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
            if (figure is PWPlayerController { InputController: { } who } player && player.IsAlive() && who.PlayerNameBar.IsActive
                && !who.Player.IsOnMySide() && isThere(who.WeaponAttachment.WorldPosition)) return true;
        return false;
    }
}
