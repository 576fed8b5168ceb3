using System.Globalization;

namespace Client;

/// <summary>Header of the screens after a match: the local player's result, and the trophies won or lost.</summary>
public sealed class GameEndHeaderInfoPanelScript : Component
{
    const string kTrophyKey = "trp";
    const float kFadeTime = 0.5f;

    [Field] VictoryTextScript victoryTextScript = null!;
    [Field] FadeGroup canvasGroup = null!;
    [Field] Image imgVictoryLine1 = null!;
    [Field] Image imgVictoryLine2 = null!;
    [Field] Color colorVictory = Color.White;
    [Field] Color colorLost = Color.White;
    [Field] Color colorDraw = Color.White;
    [Field] FadeGroup cgTrophyPanle = null!;
    [Field] Label txtTrophyCount = null!;
    [Field] Image? mTrophy;
    /// <summary>False on screens that show the trophies elsewhere.</summary>
    [Field] bool mShowsTrophies = true;

    public void SetHeaderInfo(GAME_END gameEnd, float fDelay)
    {
        canvasGroup.FadeTo(1, kFadeTime).After(fDelay);
        if (gameEnd != GAME_END.NONE)
        {
            var color = gameEnd switch { GAME_END.WIN => colorVictory, GAME_END.LOST => colorLost, _ => colorDraw };
            imgVictoryLine1.Color = color;
            imgVictoryLine2.Color = color;
        }
        victoryTextScript.SetHeaderText(gameEnd);
        ShowTrophies(GameManager.GetInstance().GetGameEndDisplayStats().GetAllEarned(kTrophyKey));
    }

    /// <summary>Shows or hides the lines beside the title. They are the ends of a ribbon that isn't always there.</summary>
    public void ShowLines(bool shown)
    {
        imgVictoryLine1.Node.Active = shown;
        imgVictoryLine2.Node.Active = shown;
    }

    /// <summary>Number of trophies won or lost as text, with its sign unless it is 0.</summary>
    public string GetTrophies() => txtTrophyCount.Text;

    void ShowTrophies(int trophies)
    {
        txtTrophyCount.Text = trophies.ToString("+0;-0;0", CultureInfo.InvariantCulture);
        if (trophies == 0 || !mShowsTrophies) return;
        txtTrophyCount.Color = trophies > 0 ? colorVictory : colorLost;
        if (mTrophy is not null) mTrophy.Sprite = Content.Get<Sprite>(trophies > 0 ? "trophy" : "trophy_lost");
        bool isAppearing = cgTrophyPanle.Alpha < 1;
        if (isAppearing) cgTrophyPanle.Node.Punch(new(0.25f, 0.25f), time: 0.4f);
        cgTrophyPanle.Alpha = 1;
    }
}
