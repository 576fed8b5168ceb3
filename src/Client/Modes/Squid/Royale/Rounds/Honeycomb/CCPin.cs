namespace Client;

/// <summary>The pin that carves: goes the way that the pressed mouse has gone, or as the keys say.</summary>
public sealed class CCPin : Component
{
    const float kNear = 2;

    /// <summary>In units of the mask.</summary>
    [Field] float speed = 15.6f;

    /// <summary>Where the mouse has been since it was pressed. It is quicker than the pin, which must not cut the corners for that.</summary>
    readonly List<Vector2> mTrail = [];

    /// <summary>For who plays by itself.</summary>
    public Func<Vector2>? Guide { get; set; }

    /// <summary>Where it is now; null while nobody holds it.</summary>
    public Vector2? Move()
    {
        var way = Guide?.Invoke() ?? GameKeys.Way();
        bool isPressed = Pointer.Main.IsDown && !IsMeantForOthers(Pointer.Main.Pressed);
        if (way == default && isPressed) way = FollowMouse(Node.Parent!.ToLocal(Pointer.Main.Position));
        else mTrail.Clear();
        if (way == default && !isPressed) return null;
        Node.Position += way.AtMostOne() * speed * Clock.Delta;
        return Node.Position;
    }

    Vector2 FollowMouse(Vector2 mouse)
    {
        // who comes back to the pin thinks better of it
        if (Vector2.Distance(mouse, Node.Position) < kNear) mTrail.Clear();
        else if (mTrail.Count == 0 || Vector2.Distance(mouse, mTrail[^1]) >= kNear) mTrail.Add(mouse);
        while (mTrail.Count > 0 && Vector2.Distance(mTrail[0], Node.Position) < kNear) mTrail.RemoveAt(0);
        return mTrail.Count > 0 ? mTrail[0] - Node.Position : default;
    }

    /// <summary>A press on the settings, the chat or a button must not break the biscuit.</summary>
    static bool IsMeantForOthers(Node? pressed) => pressed?.GetAbove<PopUp>() is not null || pressed?.GetAbove<Button>() is { Interactable: true };
}
