/*
 * Fills a fixed set of cards with up to that many heroes, and hides the rest.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>A row of small hero cards.</summary>
public sealed class HeroCardRow : BaseCellView
{
    [Field] List<HeroCarditem> m_StarRowPrefab = [];

    public void SetRowData(List<IPlayerHero> heroes)
    {
        for (int i = 0; i < m_StarRowPrefab.Count; i++)
        {
            // Set both ways, because a reused row may have hidden this card before.
            m_StarRowPrefab[i].Node.Active = i < heroes.Count;
            if (i < heroes.Count) m_StarRowPrefab[i].SetItemInfo(heroes[i].Configuration, heroes[i].HeroAvatar?.SkinData?.Image ?? "");
        }
    }
}
