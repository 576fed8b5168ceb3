namespace Server.Tests;

/// <summary>Tests that measure time: they run one after the other, once all others of the project have ended.</summary>
[CollectionDefinition(nameof(MeasuredAlone), DisableParallelization = true)]
public sealed class MeasuredAlone;
