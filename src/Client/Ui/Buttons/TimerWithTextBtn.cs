namespace Client;

/// <summary>Shows a text and, if wanted, the image of a timer with a button to cancel.</summary>
public sealed class TimerWithTextBtn : Component
{
    [Field] Label m_BtnText = null!;
    [Field] Graphic mBtnBorder = null!;
    [Field] Node mTimerHolder = null!;
    [Field] Graphic m_TimerProgressBase = null!;
    [Field] Graphic m_TimerProgress = null!;
    [Field] Button m_CancelBtn = null!;
    [Field] Color timerBaseClr = Color.White;
    [Field] Color timerProgressClr = Color.White;
    Action? OnCancelBtnClicked;

    protected override void OnEnabled() => m_CancelBtn.Tapped += OnTapped;

    protected override void OnDisabled() => m_CancelBtn.Tapped -= OnTapped;

    public void InitializeTimeBtn(string text, Color borderColor, bool showTimer = false, Action? onCancelBtnClicked = null)
    {
        m_BtnText.Text = text;
        mBtnBorder.Color = borderColor;
        // The button to cancel is a part of the timer, so without a timer it needs no action.
        if (showTimer)
        {
            m_TimerProgressBase.Color = timerBaseClr;
            m_TimerProgress.Color = timerProgressClr;
            OnCancelBtnClicked = onCancelBtnClicked;
        }
        mTimerHolder.Active = showTimer;
        Node.Active = true;
    }

    void OnTapped() => OnCancelBtnClicked?.Invoke();
}
