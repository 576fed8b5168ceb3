namespace Client;

/// <summary>How long everybody still has to hold the rope without pulling.</summary>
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
