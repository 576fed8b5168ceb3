namespace SR_MiniTasks.CookieCarve;

/// <summary>How far the biscuit has cracked.</summary>
public sealed class CCPowerBar : Component
{
    [Field] Image BreakingIndicator = null!;

    Action? LoseCallback;

    public void Initialize(Action callback)
    {
        LoseCallback = callback;
        BreakingIndicator.Fill = 0;
    }

    public void AddFillAmount(float setValue)
    {
        BreakingIndicator.Fill += setValue;
        if (BreakingIndicator.Fill >= 1) LoseCallback?.Invoke();
    }
}
