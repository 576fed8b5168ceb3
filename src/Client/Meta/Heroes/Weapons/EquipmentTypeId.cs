namespace Client;

/// <summary>The kinds of equipment.</summary>
public static class EquipmentTypeId
{
    public const string GUN = "Gun", CONSUMABLE = "Consumable";
}
