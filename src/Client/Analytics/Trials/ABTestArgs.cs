namespace Client;

/// <summary>Settings of an A/B test.</summary>
public readonly record struct ABTestArgs()
{
    /// <summary>Id of the test, and the key under which the result is stored on this device.</summary>
    public string key { get; init; } = "";
    public string testEventName { get; init; } = "";

    /// <summary>A <see cref="DecisionPointRequest"/>, or the list of variants for a <see cref="LocalABTest"/>.</summary>
    public object? additionalData { get; init; }

    /// <summary>Group of the variant that a <see cref="LocalABTest"/> always uses; -1 to choose one at random.</summary>
    public int forceOption { get; init; } = -1;
    public ABTestResponseDel? callback { get; init; }
    public string variantNamePrefix { get; init; } = "";
    public Dictionary<string, object?> defaultValue { get; init; } = [];
    public Dictionary<string, object?>? inputParameters { get; init; }
}
