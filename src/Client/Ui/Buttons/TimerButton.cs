/*
 * Fills an image from empty to full over a given time and then runs a completion action. A tap
 * runs a separate action and leaves the filling going. InitailizeTimerButton sets the look, stores
 * both actions and starts the filling; calling it again starts over from zero.
 */
namespace Client;

/// <summary>A button that fills up over some time and calls back when it is full.</summary>
public sealed class TimerButton : Component
{
    [Field] Button m_TimerButton = null!;
    [Field] Node? m_pluseIcon;
    [Field] Node? m_crossIcon;
    [Field] Image m_baseImg = null!;
    [Field] Image m_fillerImg = null!;
    Action? OnTimerBtnClick, OnProgressComplete;
    Tween? filling;

    protected override void OnEnabled() => m_TimerButton.Tapped += OnTapped;

    protected override void OnDisabled() => m_TimerButton.Tapped -= OnTapped;

    public void InitailizeTimerButton(string baseColor, string progressColor, float duration, Action? onProgressComplete, Action? onTimerBtnClick = null,
        bool showCrossIcon = false, bool showPlusIcon = false, string? plusIconColor = null)
    {
        m_baseImg.Color = QZ_UtilityClass.GetColorFromHexa(baseColor);
        m_fillerImg.Color = QZ_UtilityClass.GetColorFromHexa(progressColor);
        if (m_crossIcon != null) m_crossIcon.Active = showCrossIcon;
        if (m_pluseIcon != null)
        {
            m_pluseIcon.Active = showPlusIcon;
            if (plusIconColor != null && m_pluseIcon.GetBelow<Label>(includeInactive: true) is { } plus)
                plus.Color = QZ_UtilityClass.GetColorFromHexa(plusIconColor);
        }
        OnProgressComplete = onProgressComplete;
        OnTimerBtnClick = onTimerBtnClick;
        // An earlier filling would go on changing the same image, and its end handler reads the
        // field, so it would run the new action too early: a 10 second filling that is restarted
        // after 4 seconds would call back after 6.
        filling?.Stop();
        m_fillerImg.Fill = 0;
        filling = m_fillerImg.FillTo(1, duration).OnEnd(() => OnProgressComplete?.Invoke());
    }

    void OnTapped() => OnTimerBtnClick?.Invoke();
}
