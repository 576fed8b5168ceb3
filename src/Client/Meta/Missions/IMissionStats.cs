using Conditions;

namespace Client;

/// <summary>The statistics that the expressions of missions read.</summary>
public interface IMissionStats
{
    /// <summary>Statistics of the last match; null once the missions have been evaluated.</summary>
    ObjectValue? serverStats { get; }

    /// <summary>All statistics; null if there are none.</summary>
    ObjectValue? stats { get; }
}
