namespace Client;

/// <summary>With keys and mouse a control lies in the tray at the lower edge; for fingers it stands where they reach it.</summary>
public sealed class TrayPlace : Component
{
    /// <summary>The name of a node in the tray.</summary>
    [Field] string mPlace = "";

    Node? mFound;
    (Vector2 Position, Vector2 Scale)? mForFingers;

    protected override void OnDisabled()
    {
        GoBack();
        ArmsTray.Instance?.Empty(mPlace);
    }

    protected override void OnEnabled() => Take();

    // after all that moves it for fingers, such as the player's own layout
    protected override void OnLateFrame() => Take();

    void Take()
    {
        if (!mFound.IsAlive()) mFound = ArmsTray.Instance?.Node.Find(mPlace);
        if (PlayedBy.Touch || mFound?.Rect is not { } rect)
        {
            GoBack();
            return;
        }
        ArmsTray.Instance?.Fill(mPlace);
        mForFingers ??= (Rect.Position, Node.Scale);
        var (place, size) = (rect.Box, Rect.Size);
        Node.Scale = new(size.X > 0 && place.Width > 0 ? place.Width / size.X : 1);
        Node.WorldPosition += place.Center - Rect.Box.Center;
    }

    void GoBack()
    {
        if (mForFingers is not { } old) return;
        (Rect.Position, Node.Scale, mForFingers) = (old.Position, old.Scale, null);
    }
}
