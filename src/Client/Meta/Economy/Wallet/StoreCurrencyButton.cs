/*
 * Shows a balance and passes taps on to the action from the latest Initailize call.
 * ShowDeductionAnim slides a label with the spent amount away from its resting height, fades it
 * out and puts it back. Both methods set the label's alpha, so their order matters.
 */
using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Button that shows the player's balance of one currency. When the player spends some of it, the amount drops out of the button.</summary>
public sealed class StoreCurrencyButton : Component
{
    const float kFallTime = 0.5f, kFadeTime = 0.5f;

    [Field] Label m_buttonValue = null!;
    [Field] Button m_storeBtn = null!;
    [Field] Image m_storeCurrencyIcon = null!;
    [Field] Label m_dedcutionAmount = null!;
    [Field] Node m_deductionHolder = null!;
    [Field] FadeGroup m_deductionHolderCG = null!;
    [Field] float mYDropOffset = 100;

    Action? OnBtnClickedAC;
    /// <summary>
    /// Read once on creation, so repeated or interrupted drops can't shift the resting height.
    /// </summary>
    float mInitialYPos;

    protected override void OnCreated() => mInitialYPos = m_deductionHolder.Rect!.Position.Y;

    protected override void OnEnabled() => m_storeBtn.Tapped += OnBtnClicked;

    protected override void OnDisabled() => m_storeBtn.Tapped -= OnBtnClicked;

    /// <summary>
    /// Can be called again for each new balance, such as 12500, shown as "12,500". Also hides the
    /// deduction label.
    /// </summary>
    public void Initailize(int balance, Action onBtnClicked)
    {
        m_deductionHolderCG.Alpha = 0;
        m_buttonValue.Text = balance.ToString("N0", CultureInfo.InvariantCulture);
        OnBtnClickedAC = onBtnClicked;
    }

    public void OnBtnClicked() => OnBtnClickedAC?.Invoke();

    public void ShowDeductionAnim(int deductedAmount, string? spendClip)
    {
        var rect = m_deductionHolder.Rect!;
        Tween.StopAll(m_deductionHolder);
        MoveBack();
        m_dedcutionAmount.Text = $"-{deductedAmount}";
        // StoreHUDUI calls Initailize right after this method, which sets the alpha to 0. The
        // label is therefore made visible by Appear when the slide starts.
        rect.SlideTo(x: null, mInitialYPos - mYDropOffset, kFallTime).OnStart(Appear).OnEnd(FadeOut);

        void Appear()
        {
            if (spendClip != null) QZ_SoundManager.Instance.PlayAudioClip(spendClip);
            m_deductionHolderCG.Alpha = 1;
        }

        // Moves the label back only once it has faded out, so the jump isn't seen.
        void FadeOut() => m_deductionHolderCG.FadeTo(0, kFadeTime).OnEnd(MoveBack);

        void MoveBack() => rect.Position = rect.Position with { Y = mInitialYPos };
    }

    /// <summary>Position of the icon, at which flying coins or gems land.</summary>
    public Vector2 GetCurrencyIconPos() => m_storeCurrencyIcon.Rect.Box.Center;
}
