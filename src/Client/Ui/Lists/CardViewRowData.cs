/*
 * Carries a card's arguments, which are a struct, as row data.
 */
namespace Client;

public sealed class CardViewRowData : RowData
{
    public CardViewArgs CardData;
}
