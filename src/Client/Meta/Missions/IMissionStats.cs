using Conditions;

namespace Client;

/// <summary>The statistics that the expressions of missions read.</summary>
public interface IMissionStats
{
    /// <summary>Statistics of the last match, kept until the missions are evaluated; otherwise null.</summary>
    ObjectValue? serverStats { get; }

    /// <summary>All statistics; null if there are none.</summary>
    ObjectValue? stats { get; }
}
