namespace Client;

/// <summary>Moves a control into the tray at the lower edge for players with mouse and keyboard. With touch it stays where fingers reach it.</summary>
public sealed class TrayPlace : Component
{
    /// <summary>Name of a node in the tray.</summary>
    [Field] string mPlace = "";

    Node? mTrayNode;
    (Vector2 Position, Vector2 Scale)? mTouchPlace;

    protected override void OnDisabled()
    {
        MoveBack();
        ArmsTray.Instance?.FreePlace(mPlace);
    }

    protected override void OnEnabled() => MoveToTray();

    // Runs after everything that moves the control for touch, such as the player's own layout.
    protected override void OnLateFrame() => MoveToTray();

    void MoveToTray()
    {
        if (!mTrayNode.IsAlive()) mTrayNode = ArmsTray.Instance?.Node.Find(mPlace);
        if (PlayedBy.Touch || mTrayNode?.Rect is not { } trayRect)
        {
            MoveBack();
            return;
        }
        ArmsTray.Instance?.TakePlace(mPlace);
        mTouchPlace ??= (Rect.Position, Node.Scale);
        var target = trayRect.Box;
        var size = Rect.Size;
        bool hasSize = size.X > 0 && target.Width > 0;
        Node.Scale = new(hasSize ? target.Width / size.X : 1);
        Node.WorldPosition += target.Center - Rect.Box.Center;
    }

    void MoveBack()
    {
        if (mTouchPlace is not { } old) return;
        Rect.Position = old.Position;
        Node.Scale = old.Scale;
        mTouchPlace = null;
    }
}
