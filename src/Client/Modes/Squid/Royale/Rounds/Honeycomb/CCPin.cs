namespace Client;

/// <summary>The pin that carves the biscuit. It follows the path of the pressed mouse, or the keys.</summary>
public sealed class CCPin : Component
{
    const float kReachedDistance = 2;

    /// <summary>Speed of the pin, in units of the biscuit per second.</summary>
    [Field] float speed = 15.6f;

    /// <summary>Positions of the pressed mouse that the pin hasn't reached yet. The pin passes them all, instead of cutting corners.</summary>
    readonly List<Vector2> mTrail = [];

    /// <summary>Returns the direction in which the autopilot carves; null until the autopilot begins.</summary>
    public Func<Vector2>? Guide { get; set; }

    /// <summary>Moves the pin. Returns its position, or null while nobody carves.</summary>
    public Vector2? Move()
    {
        var way = Guide?.Invoke() ?? GameKeys.Way();
        bool isPressed = Pointer.Main.IsDown && !IsOnOtherControl(Pointer.Main.Pressed);
        if (way == default && isPressed) way = FollowMouse(Node.Parent!.ToLocal(Pointer.Main.Position));
        else mTrail.Clear();
        bool isCarving = way != default || isPressed;
        if (!isCarving) return null;
        Node.Position += way.AtMostOne() * speed * Clock.Delta;
        return Node.Position;
    }

    /// <summary>Returns the way from the pin to the next position on the mouse's path; zero if the pin has reached them all.</summary>
    Vector2 FollowMouse(Vector2 mouse)
    {
        // Moving the mouse back to the pin cancels the rest of the path.
        if (Vector2.Distance(mouse, Node.Position) < kReachedDistance) mTrail.Clear();
        else if (mTrail.Count == 0 || Vector2.Distance(mouse, mTrail[^1]) >= kReachedDistance) mTrail.Add(mouse);
        while (mTrail.Count > 0 && Vector2.Distance(mTrail[0], Node.Position) < kReachedDistance) mTrail.RemoveAt(0);
        return mTrail.Count > 0 ? mTrail[0] - Node.Position : default;
    }

    /// <summary>Whether the press was on a popup or a button, where it must not carve.</summary>
    static bool IsOnOtherControl(Node? pressed) => pressed?.GetAbove<PopUp>() is not null || pressed?.GetAbove<Button>() is { Interactable: true };
}
