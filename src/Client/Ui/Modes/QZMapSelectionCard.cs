/*
 * Shows one map as a tappable card and reports taps by the card's number. InitializeCard supplies
 * the texts, the image and the callback. The card then shows either the still image or a routine
 * that plays two animations in turn, and the press handlers add visual feedback and a sound.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The card of a map, with an image that may be animated.</summary>
public sealed class QZMapSelectionCard : Component
{
    [Field] Node mPressedState = null!;
    [Field] Label m_HeaderTxt = null!;
    [Field] Label mMapTip = null!;
    [Field] Image mMapIcon = null!;
    [Field] Animator mMovingMap = null!;
    [Field] Node mScaleContentsOnClick = null!;
    [Field] Button mCardBtn = null!;
    [Field] Node mNewTag = null!;

    QZ_ToggleButtonGroup? mButtonGroup;
    Action<int>? OnCardClicked;
    Routine? mMoving;
    int mCardId;

    protected override void OnEnabled() => mCardBtn.Tapped += OnCardTapped;
    protected override void OnDisabled() => mCardBtn.Tapped -= OnCardTapped;

    /// <summary>
    /// Until this has run there is no callback, so a tap does nothing. The id comes back unchanged
    /// in that callback, and the popup uses the number of the map for it.
    /// </summary>
    public void InitializeCard(int id, string tip, string btnText, Sprite? mapIcon, QZ_ToggleButtonGroup? group, Action<int> onBtnClick, bool isNew,
        AnimStateDetail animStateDetail)
    {
        mCardId = id;
        mButtonGroup = group;
        OnCardClicked = onBtnClick;
        mPressedState.Active = false;
        SetTextElements(tip);
        m_HeaderTxt.Text = ScriptLocalization.Get(btnText);
        // A new card is animated as if it had just been tapped.
        SetMapIconState(animStateDetail.ClickedState, animStateDetail.SelectedState, mapIcon);
        group?.AddButtonToGroup(mCardBtn);
        mNewTag.Active = isNew;
    }

    /// <summary>Plays two animations one after the other. If the first name is empty, shows the image instead.</summary>
    public void SetMapIconState(string animName, string secondAnimName, Sprite? mapIcon)
    {
        // Without this, an earlier sequence that is still waiting would later start its second
        // animation over the new one.
        Stop(mMoving);
        mMovingMap.Node.Active = animName != "";
        mMapIcon.Node.Active = animName == "";
        mMapIcon.Sprite = mapIcon;
        if (animName != "") mMoving = Run(Move(animName, secondAnimName));
    }

    /// <summary>
    /// Takes a localization key, not finished text. The popup also calls this alone to renew the
    /// tip of an existing card.
    /// </summary>
    public void SetTextElements(string tip) => mMapTip.Text = ScriptLocalization.Get(tip);

    public void OnCardTapped() => OnCardClicked?.Invoke(mCardId);

    public void OnButtonPressed()
    {
        mPressedState.Active = true;
        // The sound waits for the press animation to end, while the pressed state appears at once.
        CardPress.Down(mCardBtn, mScaleContentsOnClick, mButtonGroup).OnEnd(() => QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive));
    }

    public void OnButtonReleased()
    {
        CardPress.Up(mScaleContentsOnClick, mButtonGroup);
        mPressedState.Active = false;
    }

    IEnumerator Move(string first, string second)
    {
        mMovingMap.Play(first);
        // Read after Play, so that the wait fits the first animation. An empty second name leaves
        // the card with the first one.
        yield return Wait.Seconds(mMovingMap.Duration);
        if (second != "") mMovingMap.Play(second);
    }
}
