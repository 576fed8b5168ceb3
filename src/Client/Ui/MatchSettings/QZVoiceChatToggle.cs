/*
 * Shows one choice as a toggle with a title, a description and an icon. InitializedToggle fills
 * the row and stores a callback and an id, which later taps report together with the new state.
 * Editing depends on GamePlaySettingManager, so the row checks it when it is filled and again when
 * the host changes, but only while it is enabled.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A row of the voice chat tab: one of the choices for who can use the voice chat, and when. Only one row can be selected.</summary>
public sealed class QZVoiceChatToggle : BaseCellView
{
    [Field] Toggle mToggle = null!;
    [Field] Label m_toggleHdrTxt = null!;
    [Field] Label m_toggleDescTxt = null!;
    [Field] Image m_rowIcon = null!;
    [Field] Sound mSelectedClip = null!;
    [Field] Node mDisabledBg = null!;

    Action<bool, int>? OnToggleValueChangedAC;
    int mToggleId = -1;

    protected override void OnEnabled()
    {
        mToggle.Changed += OnToggleValueChanged;
        GamePlaySettingManager.OnHostChanged += OnHostChanged;
    }

    protected override void OnDisabled()
    {
        mToggle.Changed -= OnToggleValueChanged;
        GamePlaySettingManager.OnHostChanged -= OnHostChanged;
    }

    public void InitializedToggle(string hdrTxt, string descTxt, Sprite? icon,
        ToggleGroup toggleGroup, bool isSelected, Action<bool, int> onValueChanged, int toggleId)
    {
        Node.Name = hdrTxt;
        mToggle.Group = toggleGroup;
        // Set without raising the change event, so filling a row neither plays the sound nor
        // reports a choice.
        mToggle.SetSilently(isSelected);
        OnToggleValueChangedAC = onValueChanged;
        mToggleId = toggleId;
        m_toggleHdrTxt.Text = hdrTxt;
        m_toggleDescTxt.Text = descTxt;
        m_rowIcon.Sprite = icon;
        CheckAndSetDisbaledStateBg();
    }

    static bool CanEditVoiceChat() => GamePlaySettingManager.CanEdit(GameSettingOption.eVoiceChat, isUsingDefaultSetting: HostChoices.Current.IsDefault);

    void CheckAndSetDisbaledStateBg()
    {
        mToggle.Interactable = CanEditVoiceChat();
        // Derived from the toggle, so the dimmed background shows exactly when the row can't be
        // tapped.
        mDisabledBg.Active = !mToggle.Interactable;
    }

    void OnToggleValueChanged(bool isOn)
    {
        // A row that turns off stays silent, but its change is still reported.
        if (isOn) QZ_SoundManager.Instance.PlayAudioClip(mSelectedClip);
        OnToggleValueChangedAC?.Invoke(isOn, mToggleId);
    }

    void OnHostChanged(Player? host)
    {
        // Without a host, the row keeps its last state until a new host is known.
        if (host != null) CheckAndSetDisbaledStateBg();
    }
}
