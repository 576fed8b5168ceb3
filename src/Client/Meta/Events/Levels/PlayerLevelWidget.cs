using System.Globalization;

namespace Client;

/// <summary>The level of a hero as a star with a number: the higher, the finer the star.</summary>
public sealed class PlayerLevelWidget : Component
{
    [Field] List<Node> m_starList = [];
    [Field] Label m_starLevelTxt = null!;

    public void SetStarInfo(int currentStars)
    {
        int star = StarBadge.GetStarIndex(currentStars);
        for (var i = 0; i < m_starList.Count; i++) m_starList[i].Active = i == star;
        m_starLevelTxt.Text = currentStars.ToString(CultureInfo.InvariantCulture);
    }
}
