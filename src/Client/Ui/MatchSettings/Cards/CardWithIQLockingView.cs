/*
 * Shows a card's texts, selection and lock, and passes its id on when its toggle is switched on.
 * InitializeCard stores the id and the callback, so a card reports nothing before it has been
 * filled. Later changes of the toggle arrive in OnToggleValueChanged, which updates the look and
 * then calls the callback. The icon isn't set here: subclasses can do that through
 * SetGameModeIcon.
 */
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Base class for cards that the host of a lobby can select, unless they are locked or not available yet.</summary>
public abstract class CardWithIQLockingView : Component
{
    const float kStampScale = 1.4f, kStampTime = 0.2f;

    [Field] protected Toggle m_toggle = null!;
    [Field] protected Image mGameIcon = null!;
    [Field] protected Label mHeaderTxt = null!;
    [Field] protected Label mTipText = null!;
    [Field] protected Node mPressedStateSprite = null!;
    [Field] protected Node mCheck = null!;
    [Field] protected Node mNewTag = null!;
    [Field] protected Node m_lockedState = null!;
    [Field] protected Label m_lockedStateInfo = null!;
    [Field] protected Color mTipColor, mChosenTipColor;

    string mCardId = "";
    Action<string>? OnCardClicked;

    protected override void OnCreated() => m_toggle.Changed += OnToggleValueChanged;

    /// <summary>Fills the card. If it is selected from the start, the callback isn't called.</summary>
    public virtual void InitializeCard(CardViewArgs card)
    {
        mCardId = card.id;
        OnCardClicked = card.onCardClick;
        Node.Name = card.btnText.ToUpperInvariant();
        mHeaderTxt.Text = card.btnText.ToUpperInvariant();
        mTipText.Text = card.isEnabled ? card.tip : "";
        mNewTag.Active = card.isNew && !card.isSelected;
        ShowModeLockState(isDisabled: !card.isEnabled, card.unlockPoints, card.pointsEarned);
        m_toggle.Interactable = card.isEnabled;
        m_toggle.Group = card.toggleGroup;
        // A silent change doesn't reach OnToggleValueChanged, so ShowSelected must be called
        // separately. A normal change would play the sound and report a choice that the player
        // didn't make.
        m_toggle.SetSilently(card.isSelected);
        ShowSelected(card.isSelected);
    }

    protected void SetGameModeIcon(Sprite? sprite)
    {
        mGameIcon.Sprite = sprite;
        mGameIcon.Node.Active = sprite != null;
        mGameIcon.Node.Get<CoverParent>()?.Fit();
    }

    protected virtual void OnToggleValueChanged(bool isOn)
    {
        ShowSelected(isOn);
        // Selecting another card of the group switches this one off. Only the newly selected card
        // plays the sound and reports, so one choice gives one callback.
        if (!isOn) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        mNewTag.Active = false;
        // The check mark starts at 1.4 times its size and shrinks to normal.
        mCheck.Scale = new(kStampScale);
        mCheck.ScaleTo(1, 1, kStampTime);
        OnCardClicked?.Invoke(mCardId);
    }

    void ShowSelected(bool isSelected)
    {
        mPressedStateSprite.Active = isSelected;
        mCheck.Active = isSelected;
        mTipText.Color = isSelected ? mChosenTipColor : mTipColor;
    }

    /// <summary>
    /// For a disabled card, 120 points earned of 300 gives the text with the 300, while 0 of 0
    /// counts as not available yet.
    /// </summary>
    void ShowModeLockState(bool isDisabled, int unlockPoints, int pointsEarned)
    {
        m_lockedState.Active = isDisabled;
        // A card that is locked although the player has enough points isn't available yet.
        m_lockedStateInfo.Text = pointsEarned >= unlockPoints ? ScriptLocalization.Get("COMING SOON") : $"{unlockPoints} {XP} {TO_UNLOCK}";
        QZ_UtilityClass.SetGrayScale(isDisabled, mGameIcon.Node);
    }
}
