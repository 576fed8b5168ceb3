namespace Client;

/// <summary>Marks the root of a level. It does nothing by itself.</summary>
public sealed class LevelScript : Component
{
    /// <summary>A task of the level, with its id.</summary>
    public sealed record NamedTaskScript(string TaskId, TaskScript taskScript);
}
