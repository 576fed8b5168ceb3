namespace Engine;

/// <summary>For components that create nodes below their own while a template is copied. References to those nodes are set afterwards.</summary>
public interface IMakesNodes
{
    /// <summary>Creates the nodes. Called once, before <c>OnCreated</c>, when all fields except references are set.</summary>
    void MakeNodes();
}
