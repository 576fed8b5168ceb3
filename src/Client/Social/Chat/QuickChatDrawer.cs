using QZ_MiniTasks;

namespace Client;

/// <summary>Places the quick chat: beside the messages in a lobby, but in a drawer below them in a match, so that players and clock stay visible.</summary>
public sealed class QuickChatDrawer : Component
{
    /// <summary>The quick chat beside the messages.</summary>
    [Field] Node mWing = null!;
    [Field] Node mDrawer = null!;
    [Field] Button mHandle = null!;
    [Field] Node mArrow = null!;
    [Field] ScrollView mLines = null!;

    float mListBottom;
    bool mIsOpen;

    protected override void OnCreated()
    {
        mListBottom = mLines.Node.Rect!.OffsetMin.Y;
        mHandle.Tapped += () => SetOpen(isOpen: !mIsOpen);
        // After a phrase has been sent, the messages get the space, so that the replies can be seen.
        if (mDrawer.Get<QuickChatScreen>() is { } phrases) phrases.Sent += () => SetOpen(isOpen: false);
    }

    protected override void OnEnabled()
    {
        bool isMatch = !QZ_UtilityClass.IsLobbyScene(Scenes.Active);
        mWing.Active = !isMatch;
        mHandle.Node.Active = isMatch;
        SetOpen(isOpen: isMatch && mIsOpen);
    }

    /// <summary>Opens or closes the drawer, and leaves the space above to the list of messages.</summary>
    void SetOpen(bool isOpen)
    {
        mIsOpen = isOpen;
        mDrawer.Active = isOpen;
        mArrow.Angle = isOpen ? 0 : 180;
        float bottom = mListBottom;
        if (isOpen) bottom = Top(mDrawer);
        else if (mHandle.Node.Active) bottom = Top(mHandle.Node);
        var lines = mLines.Node.Rect!;
        lines.OffsetMin = lines.OffsetMin with { Y = bottom };
        // Scrolls to the bottom, where the newest messages are.
        mLines.Place = default;
    }

    static float Top(Node part) => part.Rect!.OffsetMax.Y;
}
