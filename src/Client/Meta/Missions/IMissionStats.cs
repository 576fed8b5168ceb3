using Conditions;

namespace Client;

/// <summary>What missions are measured by, in the form that their expressions read.</summary>
public interface IMissionStats
{
    /// <summary>Those of the last match.</summary>
    ObjectValue? serverStats { get; }

    /// <summary>All of them; null if nothing has happened.</summary>
    ObjectValue? stats { get; }
}
