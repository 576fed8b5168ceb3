namespace QZ_MiniTasks.Fireplace;

/// <summary>The pile from which the player takes the logs for the fire.</summary>
public sealed class FPLogsManager : Component
{
    const float kLayoutTime = 0.2f;

    [Field] Template WoodenLog = null!;
    [Field] StepLayout LogsLayout = null!;

    public void Initialize(int count)
    {
        ResetWoodLogs();
        LogsLayout.Enabled = true;
        for (var i = 0; i < count; i++) WoodenLog.Make(LogsLayout.Node).Name = $"Log_{i}";
        // The layout only places the logs at first. Later it would move them whenever one is dragged or burnt.
        this.After(kLayoutTime, () => LogsLayout.Enabled = false);
    }

    protected override void OnDisabled() => ResetWoodLogs();

    void ResetWoodLogs()
    {
        foreach (var log in LogsLayout.Node.Children) log.Destroy();
    }
}
