namespace Protocol.Rooms.Acs;

/// <summary>A countdown in milliseconds. The client counts it down by itself.</summary>
public sealed class Timer : Payload
{
    public int TimeLeft;
    public int TimeFull;
    public string ExternalId = "";

    public Timer()
    {
    }

    public Timer(KeyValues sfsObj) => Read(sfsObj);

    public event Action? OnStarted;
    public event Action<int>? OnProgressed;
    public event Action? OnEnded;

    /// <summary>True while the timer is counting down. One that still has its full length has not started.</summary>
    public bool IsRunning => TimeLeft > 0 && TimeLeft < TimeFull;

    public bool IsOver => TimeLeft <= 0 && TimeFull > 0;

    public void Reset() => TimeLeft = TimeFull;
    public void OnStart() => OnStarted?.Invoke();
    public void OnProgress() => OnProgressed?.Invoke(TimeLeft);
    public void OnEnd() => OnEnded?.Invoke();

    protected override void Walk(Fields fields)
    {
        fields.Int("l", ref TimeLeft);
        fields.Int("f", ref TimeFull);
        fields.Text("ei", ref ExternalId);
    }
}
