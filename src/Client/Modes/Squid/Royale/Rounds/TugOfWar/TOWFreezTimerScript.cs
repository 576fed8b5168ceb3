namespace Client;

/// <summary>Shows how much time is left of a freeze, in which nobody can pull the rope.</summary>
public sealed class TOWFreezTimerScript : Component
{
    [Field] Node mFreezTimerBG = null!;
    [Field] Image spriteRendererFg = null!;

    protected override void OnCreated() => StopTimer();

    public void StartTimer(float fTimer)
    {
        mFreezTimerBG.Active = true;
        spriteRendererFg.Fill = 1;
        spriteRendererFg.FillTo(0, fTimer).With(Ease.Linear).OnEnd(StopTimer);
    }

    public void StopTimer() => mFreezTimerBG.Active = false;
}
