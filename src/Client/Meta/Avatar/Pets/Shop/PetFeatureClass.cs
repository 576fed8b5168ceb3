namespace Client;

/// <summary>One page of the popup that introduces pets.</summary>
public sealed class PetFeatureClass
{
    [Term] public string featureDisc = "";
    public Node featureObject = null!;
}
