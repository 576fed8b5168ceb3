namespace Server.Tests;

/// <summary>Collection of tests that measure time. They run one after the other, once all others of the project have ended.</summary>
[CollectionDefinition(nameof(MeasuredAlone), DisableParallelization = true)]
public sealed class MeasuredAlone;
