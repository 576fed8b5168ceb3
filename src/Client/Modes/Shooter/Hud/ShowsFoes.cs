namespace Client;

/// <summary>Makes a panel transparent while it covers the pointer or an enemy.</summary>
public sealed class ShowsFoes : Component
{
    /// <summary>Height of a character with its name, divided by its width.</summary>
    const float kHeightToWidth = 2.5f;

    [Field] FadeGroup mFade = null!;
    [Field] Rect mPlace = null!;

    /// <summary>Opacity of the panel while it covers an enemy or the pointer. With much text it must be low, so that names behind it can be read.</summary>
    [Field] float mLeaves = 0.45f;

    protected override void OnFrame()
    {
        var place = mPlace.Box;
        mFade.FadeWhileInTheWay(place.Contains(Pointer.Main.Position) || HidesAnEnemy(place), mLeaves);
    }

    /// <summary>True while the player can see an enemy on the screen.</summary>
    public static bool IsFoeInSight => IsAnyFoe(who => EdgeArrow.IsSeen(who.WeaponAttachment.WorldPosition, margin: 0));

    /// <summary>Whether a place covers an enemy or their name.</summary>
    static bool HidesAnEnemy(Box place)
    {
        if (Camera.Main is not { } camera) return false;
        return IsAnyFoe(who => Hides(who.Node, who.PlayerNameBar))
            || Toy.All.Exists(toy => toy.Health is { Current: > 0, Bar: { } bar } && Hides(toy.Node, bar.Node));

        bool Hides(Node body, Node above) => place.Overlaps(camera.BoxOnScreen(Figure(body, above)));
    }

    /// <summary>Area of a character in the world, from its feet to the name or bar above it.</summary>
    static Box Figure(Node body, Node above)
    {
        var feet = body.WorldPosition;
        float height = above.WorldPosition.Y - feet.Y;
        float width = height / kHeightToWidth;
        return new(feet.X - width / 2, feet.Y, width, height);
    }

    /// <summary>Whether the condition holds for any enemy whom the player can see.</summary>
    static bool IsAnyFoe(Func<PWInputController, bool> condition)
    {
        foreach (var figure in GameManager.GetInstance().GameObjectData.PWPlayerDict.Values)
        {
            if (figure is not PWPlayerController { InputController: { } who } player || !player.IsAlive()) continue;
            // An enemy in a bush must not be given away.
            bool isVisible = who.PlayerNameBar.IsActive && !who.IsNameHidden;
            if (isVisible && !who.Player.IsOnMySide() && condition(who)) return true;
        }
        return false;
    }
}
