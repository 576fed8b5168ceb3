using System.Globalization;

namespace Client;

/// <summary>Shows a level on a star. There is a star each for the hero levels 1 to 3, 4 to 6, 7 to 9 and 10, and another for player levels.</summary>
public sealed class PlayerLevelWidget : Component
{
    const int kPlayerStarIndex = 4;

    [Field] List<Node> m_starList = [];
    [Field] Label m_starLevelTxt = null!;

    static int GetStarIndex(int level) => level is >= 1 and <= 9 ? (level - 1) / 3 : 3;

    public void SetStarInfo(int level) => Show(GetStarIndex(level), level);

    public void SetPlayerLevel(int level) => Show(kPlayerStarIndex, level);

    void Show(int star, int level)
    {
        for (int i = 0; i < m_starList.Count; i++) m_starList[i].Active = i == star;
        m_starLevelTxt.Text = level.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows a question mark, for heroes that aren't available yet.</summary>
    public void SetUnknown()
    {
        SetStarInfo(1);
        m_starLevelTxt.Text = "?";
    }
}
