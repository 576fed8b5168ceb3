using Client;

namespace Quorrels.AI;

/// <summary>What he knows of the storm.</summary>
public sealed class SharedAiDataStorm : SharedVariable<AIDataStorm>;
