namespace Client;

/// <summary>Data of a card in a list.</summary>
public sealed class CardViewRowData : RowData
{
    public CardViewArgs CardData;
}
