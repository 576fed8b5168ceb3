namespace Client;

/// <summary>A card in a list.</summary>
public sealed class CardViewRowData : RowData
{
    public CardViewArgs CardData;
}
