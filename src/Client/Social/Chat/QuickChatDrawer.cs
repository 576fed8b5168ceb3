using QZ_MiniTasks;

namespace Client;

/// <summary>Places the quick chat: beside the messages in a lobby, but in a drawer below them in a match, so that players and clock stay visible.</summary>
public sealed class QuickChatDrawer : Component
{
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
        mHandle.Tapped += () => Open(!mIsOpen);
        // After a phrase has been sent, the messages get the space, so that the replies can be seen.
        if (mDrawer.Get<QuickChatScreen>() is { } phrases) phrases.Sent += () => Open(false);
    }

    protected override void OnEnabled()
    {
        bool isMatch = !QZ_UtilityClass.IsLobbyScene(Scenes.Active);
        mWing.Active = !isMatch;
        mHandle.Node.Active = isMatch;
        Open(isMatch && mIsOpen);
    }

    /// <summary>Opens or closes the drawer. The list of messages ends above it.</summary>
    void Open(bool value)
    {
        mIsOpen = value;
        mDrawer.Active = value;
        mArrow.Angle = value ? 0 : 180;
        float bottom = mListBottom;
        if (value) bottom = Top(mDrawer);
        else if (mHandle.Node.Active) bottom = Top(mHandle.Node);
        var lines = mLines.Node.Rect!;
        lines.OffsetMin = lines.OffsetMin with { Y = bottom };
        mLines.Place = default;
    }

    static float Top(Node part) => part.Rect!.OffsetMax.Y;
}
