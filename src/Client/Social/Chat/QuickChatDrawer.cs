using QZ_MiniTasks;

namespace Client;

/// <summary>In a match the ready-made phrases fold into the chat, so that people and clock stay in sight. A lobby has room for them beside it.</summary>
public sealed class QuickChatDrawer : Component
{
    [Field] Node mWing = null!;
    [Field] Node mDrawer = null!;
    [Field] Button mHandle = null!;
    [Field] Node mArrow = null!;
    [Field] ScrollView mLines = null!;

    float mFloor;
    bool mIsOpen;

    protected override void OnCreated()
    {
        mFloor = mLines.Node.Rect!.OffsetMin.Y;
        mHandle.Tapped += () => Open(!mIsOpen);
        // what the others answer needs the room
        if (mDrawer.Get<QuickChatScreen>() is { } phrases) phrases.Sent += () => Open(false);
    }

    protected override void OnEnabled()
    {
        bool folds = !QZ_UtilityClass.IsLobbyScene(Scenes.Active);
        mWing.Active = !folds;
        mHandle.Node.Active = folds;
        Open(folds && mIsOpen);
    }

    /// <summary>The newest lines stay above it.</summary>
    void Open(bool value)
    {
        mIsOpen = value;
        mDrawer.Active = value;
        mArrow.Angle = value ? 0 : 180;
        float top = value ? Top(mDrawer) : mHandle.Node.Active ? Top(mHandle.Node) : mFloor;
        var lines = mLines.Node.Rect!;
        lines.OffsetMin = lines.OffsetMin with { Y = top };
        mLines.Place = default;
    }

    static float Top(Node part) => part.Rect!.OffsetMax.Y;
}
