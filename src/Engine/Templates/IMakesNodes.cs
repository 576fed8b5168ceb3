namespace Engine;

/// <summary>A component that builds nodes below its own while a template is made: references to them are set afterwards.</summary>
public interface IMakesNodes
{
    /// <summary>All its plain fields are set; called once, before <c>OnCreated</c>.</summary>
    void MakeNodes();
}
