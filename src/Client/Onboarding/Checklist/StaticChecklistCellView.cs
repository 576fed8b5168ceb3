/*
 * Displays one condition as a slider and a padlock. SetData shows the current progress at once,
 * without animation. Later checks, started by friend updates or by derived classes, go through
 * SetCheckBoxState, which animates only a changed value. When a lock springs open, a global event
 * tells the checklist screen to check whether the access can be claimed.
 */
using QZ_MiniTasks;
using Tarsel.Core;

namespace Client;

/// <summary>A condition, shown as a padlock that springs open when the condition is met.</summary>
public class StaticChecklistCellView : Component
{
    const float kFillTime = 0.3f, kJumpTime = 0.2f, kStampScale = 1.5f;

    [Field] Label m_header = null!;
    [Field] DownloablePicView m_icon = null!;
    [Field] Node m_tickMark = null!;
    [Field] Slider m_completionPercent = null!;
    [Field] Node mShackle = null!;
    [Field] Node mOpenShackle = null!;
    [Field] Panel mBody = null!;
    [Field] string mOpenStyle = "good";

    /// <summary>Progress that the slider shows, from 0 to 1; -1 until a condition is set.</summary>
    float mCompletionPercent = -1;

    protected Condition mCheckListData { get; private set; } = null!;

    protected override void OnEnabled() => GameActionManager.FriendActions.OnFriendsUpdated += OnFriendsUpdated;

    protected override void OnDisabled() => GameActionManager.FriendActions.OnFriendsUpdated -= OnFriendsUpdated;

    public virtual void SetData(Condition condition)
    {
        mCheckListData = condition;
        m_icon.Init(url: condition.icon, fileName: condition.icon, IconManager.Instance.GetIconSprite(condition.icon));
        m_header.Text = condition.subjectMsgFormat == "" ? "" : ScriptLocalization.Format(condition.subjectMsgFormat, condition.value);
        mCompletionPercent = condition.GetCompletionPercentage();
        m_completionPercent.SetSilently(mCompletionPercent);
        ShowLock(isOpen: mCompletionPercent >= 1);
    }

    /// <summary>Updates the progress, with animation and sound if it has changed.</summary>
    protected void SetCheckBoxState()
    {
        float completion = mCheckListData.GetCompletionPercentage();
        if (completion == mCompletionPercent) return;
        // Must be computed before the stored progress is overwritten. With 4 of 10 wanted, the
        // progress is 0.4; reaching 10 makes it 1, so the lock opens. A rise from 0.4 to 0.7 only
        // moves the slider.
        bool opens = completion >= 1 && mCompletionPercent < 1;
        mCompletionPercent = completion;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Fill");
        // The lock changes after the slider has arrived, so the callback uses the captured values.
        m_completionPercent.SlideTo(completion, kFillTime).OnEnd(() =>
        {
            ShowLock(isOpen: completion >= 1);
            if (opens) SpringOpen();
        });
    }

    void SpringOpen()
    {
        QZ_SoundManager.Instance.PlayAudioClip("Lock_Open");
        mOpenShackle.Punch(new(0, 0.3f), kJumpTime, swings: 2);
        m_tickMark.Scale = new(kStampScale);
        m_tickMark.ScaleTo(1, 1, kJumpTime);
        // Raised for each lock that opens, not just the last; the listener evaluates the complete
        // set of conditions itself.
        QZ_GameEventHandler.Instance().OnCompleteOfChecklistForEventAccess?.Invoke();
    }

    void ShowLock(bool isOpen)
    {
        mShackle.Active = !isOpen;
        mOpenShackle.Active = m_tickMark.Active = isOpen;
        if (isOpen) mBody.Style = mOpenStyle;
    }

    void OnFriendsUpdated(List<VLFriend>? _) => SetCheckBoxState();
}
