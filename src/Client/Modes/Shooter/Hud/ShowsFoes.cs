namespace Client;

/// <summary>What lies over the fight lets through whom I want to see: whom I aim at, and who aims at me.</summary>
public sealed class ShowsFoes : Component
{
    /// <summary>So much higher than wide is somebody with his name.</summary>
    const float kSlim = 2.5f;

    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    /// <summary>So much is left of it: where there is much to read, its words and those behind would spoil each other.</summary>
    [Field] float mLeaves = 0.45f;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        mFade.GiveWay(place.Contains(Pointer.Main.Position) || HidesAnEnemy(place), mLeaves);
    }

    /// <summary>I have an enemy before my eyes.</summary>
    public static bool IsFoeInSight => IsFoe(who => EdgeArrow.IsSeen(who.WeaponAttachment.WorldPosition, 0));

    /// <summary>Also one of whom only the name looks out.</summary>
    static bool HidesAnEnemy(Box place) => Camera.Main is { } camera
        && (IsFoe(who => place.Overlaps(camera.BoxOnScreen(Figure(who.Node, who.PlayerNameBar))))
            || Toy.All.Exists(toy => toy.Health is { Current: > 0, Bar: { } bar } && place.Overlaps(camera.BoxOnScreen(Figure(toy.Node, bar.Node)))));

    static Box Figure(Node body, Node above)
    {
        var feet = body.WorldPosition;
        float height = above.WorldPosition.Y - feet.Y, width = height / kSlim;
        return new(feet.X - width / 2, feet.Y, width, height);
    }

    static bool IsFoe(Func<PWInputController, bool> isThere)
    {
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
            // who hides in a bush is not given away
            if (figure is PWPlayerController { InputController: { } who } player && player.IsAlive() && who.PlayerNameBar.IsActive && !who.IsNameHidden
                && !who.Player.IsOnMySide() && isThere(who)) return true;
        return false;
    }
}
