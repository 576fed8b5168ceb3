/*
 * Keeps the given hero list itself, not a copy, together with its section index.
 */
namespace Client;

/// <summary>The heroes of one row.</summary>
public sealed class StarRowData : RowData
{
    public StarRowData(List<IPlayerHero> heroes, int section)
    {
        ItemDetail = heroes;
        SectionIndex = section;
    }

    public List<IPlayerHero> ItemDetail { get; }
}
