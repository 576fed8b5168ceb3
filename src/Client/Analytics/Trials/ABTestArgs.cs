namespace Client;

/// <summary>What a trial needs to begin.</summary>
public readonly record struct ABTestArgs()
{
    /// <summary>Also the name under which the answer is kept on this device.</summary>
    public string key { get; init; } = "";
    public string testEventName { get; init; } = "";

    /// <summary>A <see cref="DecisionPointRequest"/>, or the settings to choose from.</summary>
    public object? additionalData { get; init; }

    /// <summary>The group whose setting is taken without a choice; -1 for a choice.</summary>
    public int forceOption { get; init; } = -1;
    public ABTestResponseDel? callback { get; init; }
    public string variantNamePrefix { get; init; } = "";
    public Dictionary<string, object?> defaultValue { get; init; } = [];
    public Dictionary<string, object?>? inputParameters { get; init; }
}
