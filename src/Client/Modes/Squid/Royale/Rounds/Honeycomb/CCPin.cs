namespace Client;

/// <summary>The pin that carves: follows the pressed mouse, or the keys.</summary>
public sealed class CCPin : Component
{
    const float kNear = 2;

    /// <summary>In units of the mask.</summary>
    [Field] float speed = 15.6f;

    /// <summary>For who plays by itself.</summary>
    public Func<Vector2>? Guide { get; set; }

    /// <summary>Where it is now; null while nobody holds it.</summary>
    public Vector2? Move()
    {
        var way = Guide?.Invoke() ?? GameKeys.Way();
        bool isPressed = Pointer.Main.IsDown && !IsMeantForOthers(Pointer.Main.Pressed);
        if (way == default && isPressed)
        {
            way = Node.Parent!.ToLocal(Pointer.Main.Position) - Node.Position;
            if (way.Length() < kNear) way = default;
        }
        if (way == default && !isPressed) return null;
        Node.Position += way.AtMostOne() * speed * Clock.Delta;
        return Node.Position;
    }

    /// <summary>A press on the settings, the chat or a button must not break the biscuit.</summary>
    static bool IsMeantForOthers(Node? pressed) => pressed?.GetAbove<PopUp>() is not null || pressed?.GetAbove<Button>() is { Interactable: true };
}
