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

    /// <summary>What the player chose here last of all that costs nothing, else the first.</summary>
    GameEventEntryDetail? Usual
    {
        get
        {
            string last = Profile.GetChoiceOf(mModes[0]);
            var open = mPanel.Events.Where(entry => entry is { IsEventActive: true, MustSignUp: false, IsFree: true } && IsOneOfMine(entry)).ToList();
            return open.Find(entry => entry.eventEntry?.Id == last) ?? open.FirstOrDefault();
        }
    }

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    protected override void OnEnabled()
    {
        mButton.Init("", AudioClipHandler.ClickDefault, OnTapped);
        mPanel.Changed += Show;
    }

    protected override void OnDisabled() => mPanel.Changed -= Show;

    void OnTapped()
    {
        if (mHasPosters) Fader.Behind(RoomEntry.OpenQuickPlay);
        else if (!IsOneOfMine(mPanel.Chosen) && Usual is { eventEntry: { } entry }) mPanel.Choose(entry.Id);
        else mPanel.OpenModeSelection();
    }

    void Show()
    {
        bool isMine = IsOneOfMine(mPanel.Chosen);
        mChosen.Active = isMine;
        if (isMine && mPanel is { IsPicked: true, Chosen: { IsFree: true, eventEntry: { } entry } }) Profile.SetChoiceOf(mModes[0], entry.Id);
    }

    bool IsOneOfMine(GameEventEntryDetail? entry) => entry?.eventCustomData is { } custom && mModes.Contains((GameMode)custom.Mode);
}
