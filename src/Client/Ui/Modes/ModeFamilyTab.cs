using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A short way to the modes of one kind; it stands out while one of them is chosen.</summary>
public sealed class ModeFamilyTab : Component
{
    [Field] PlayModeInfoScript mPanel = null!;
    [Field] List<GameMode> mModes = [];
    [Field] CustomButtonView mButton = null!;
    [Field] Node mChosen = null!;

    /// <summary>Its modes have posters of their own, each of which leads straight into a match.</summary>
    [Field] bool mHasPosters;

    GameEventEntryDetail? FirstOpen => mPanel.Events.FirstOrDefault(entry => entry.IsEventActive && IsOneOfMine(entry));

    protected override void OnEnabled()
    {
        mButton.Init("", AudioClipHandler.ClickDefault, OnTapped);
        mPanel.Changed += Show;
    }

    protected override void OnDisabled() => mPanel.Changed -= Show;

    void OnTapped()
    {
        if (mHasPosters) Fader.Behind(RoomEntry.OpenQuickPlay);
        else if (!IsOneOfMine(mPanel.Chosen) && FirstOpen is { eventEntry: { } entry }) mPanel.Choose(entry.Id);
        else mPanel.OpenModeSelection();
    }

    void Show() => mChosen.Active = IsOneOfMine(mPanel.Chosen);

    bool IsOneOfMine(GameEventEntryDetail? entry) => entry?.eventCustomData is { } custom && mModes.Contains((GameMode)custom.Mode);
}
