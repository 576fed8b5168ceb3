using System.Globalization;

namespace Client;

/// <summary>The level of a hero as a star with a number: the higher, the finer the star.</summary>
public sealed class PlayerLevelWidget : Component
{
    const int kLevelsPerStar = 3;

    [Field] List<Node> m_starList = [];
    [Field] Label m_starLevelTxt = null!;

    public void SetStarInfo(int currentStars)
    {
        int star = currentStars is < 1 or > 9 ? 3 : (currentStars - 1) / kLevelsPerStar;
        for (var i = 0; i < m_starList.Count; i++) m_starList[i].Active = i == star;
        m_starLevelTxt.Text = currentStars.ToString(CultureInfo.InvariantCulture);
    }
}
