namespace SR_MiniTasks.CookieCarve;

/// <summary>Shows how far the biscuit has cracked, and calls back when it breaks.</summary>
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
