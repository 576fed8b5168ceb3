namespace Client;

/// <summary>A page of the pets' news.</summary>
public sealed class PetFeatureClass
{
    [Term] public string featureDisc = "";
    public Node featureObject = null!;
}
