namespace Client;

/// <summary>Settings of an A/B test.</summary>
public readonly record struct ABTestArgs()
{
    /// <summary>Id of the test, and the key under which the result is stored on this device.</summary>
    public string key { get; init; } = "";
    public string testEventName { get; init; } = "";

    /// <summary>For a <see cref="DDNAABTest"/> a <see cref="DecisionPointRequest"/>, for a <see cref="LocalABTest"/> the list of its variants.</summary>
    public object? additionalData { get; init; }

    /// <summary>Group of the variant that a <see cref="LocalABTest"/> always uses; -1 to choose one at random.</summary>
    public int forceOption { get; init; } = -1;
    public ABTestResponseDel? callback { get; init; }
    public string variantNamePrefix { get; init; } = "";
    public Dictionary<string, object?> defaultValue { get; init; } = [];
    public Dictionary<string, object?>? inputParameters { get; init; }
}
