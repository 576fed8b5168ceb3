namespace QZ_MiniTasks.Fireplace;

/// <summary>The pile of logs.</summary>
public sealed class FPLogsManager : Component
{
    const float kArranged = 0.2f;

    [Field] Template WoodenLog = null!;
    [Field] StepLayout LogsLayout = null!;

    public void Initialize(int count)
    {
        ResetWoodLogs();
        LogsLayout.Enabled = true;
        for (var i = 0; i < count; i++) WoodenLog.Make(LogsLayout.Node).Name = $"Log_{i}";
        // from then on they lie where the player leaves them
        this.After(kArranged, () => LogsLayout.Enabled = false);
    }

    protected override void OnDisabled() => ResetWoodLogs();

    void ResetWoodLogs()
    {
        foreach (var log in LogsLayout.Node.Children) log.Destroy();
    }
}
