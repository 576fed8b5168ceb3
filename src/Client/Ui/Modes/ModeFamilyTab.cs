using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A tab that leads to the modes of one kind. It is highlighted while one of them is selected.</summary>
public sealed class ModeFamilyTab : Component
{
    [Field] PlayModeInfoScript mPanel = null!;

    /// <summary>The modes of this kind. The first one identifies the tab when the player's choice is saved.</summary>
    [Field] List<GameMode> mModes = [];
    [Field] CustomButtonView mButton = null!;
    [Field] Node mChosen = null!;

    /// <summary>True if the modes have a screen of their own, which the tab opens.</summary>
    [Field] bool mHasPosters;

    /// <summary>The event of this kind that the player chose last, or else the first one. Skips events that are closed, cost a fee or need a sign-up.</summary>
    GameEventEntryDetail? DefaultEvent
    {
        get
        {
            string last = Profile.GetChoiceOf(mModes[0]);
            var open = mPanel.Events.Where(entry => entry is { IsEventActive: true, MustRegister: false, IsFree: true } && IsOfThisKind(entry)).ToList();
            return open.Find(entry => entry.eventEntry?.Id == last) ?? open.FirstOrDefault();
        }
    }

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;

    protected override void OnEnabled()
    {
        mButton.Init(text: "", AudioClipHandler.ClickDefault, OnTapped);
        mPanel.Changed += Show;
    }

    protected override void OnDisabled() => mPanel.Changed -= Show;

    void OnTapped()
    {
        if (mHasPosters) Fader.ChangeBehind(RoomEntry.OpenQuickPlay);
        else if (!IsOfThisKind(mPanel.Chosen) && DefaultEvent is { eventEntry: { } entry }) mPanel.Choose(entry.Id);
        else mPanel.OpenModeSelection();
    }

    void Show()
    {
        bool isSelected = IsOfThisKind(mPanel.Chosen);
        mChosen.Active = isSelected;
        // A free mode that the player picks becomes the default of the tab.
        if (isSelected && mPanel is { IsPicked: true, Chosen: { IsFree: true, eventEntry: { } entry } }) Profile.SetChoiceOf(mModes[0], entry.Id);
    }

    bool IsOfThisKind(GameEventEntryDetail? entry) => entry?.eventCustomData is { } custom && mModes.Contains((GameMode)custom.Mode);
}
