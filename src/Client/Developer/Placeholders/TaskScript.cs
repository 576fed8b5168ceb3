namespace Client;

/// <summary>Names a task. It does nothing by itself.</summary>
public sealed class TaskScript : Component
{
    [Field] public string taskId = "";
}
