using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The end of a match in the playground: the winner cheers in front, or the doll has won.</summary>
public sealed class SRRedGreenLightGameEndScreen : Component
{
    const float kWait = 0.3f, kFade = 0.5f, kNext = 0.06f, kGrey = 2;
    const int kNameLength = 11;
    static readonly Color sGrey = new(0.5f, 0.5f, 0.5f);

    [Field] Image mWonBg = null!, mDefeatBg = null!;
    [Field] Sprite sprTWDefeatBg = null!;
    /// <summary>The doll and its guards have the yard to themselves.</summary>
    [Field] List<Image> mScenery = [];
    [Field] FadeGroup mGameEndScreenCG = null!;
    [Field] Node mImpostersPanel = null!, CrewmatesPanel = null!;
    [Field] List<Node> mImposters = [], CrewmatesList = [];

    /// <param name="players">The winner first; in a wipe-out all who lost.</param>
    public void InitializeSRGameEnd(bool mDidDefeat, List<Player> players, Action showHeaderDetails)
    {
        bool isTug = GameManager.GetInstance().GameData.Game is { CurrentSquidGame: SquidGameType.TUG_OF_WAR };
        (mWonBg.Node.Active, mDefeatBg.Node.Active) = (!mDidDefeat, mDidDefeat);
        if (isTug) mDefeatBg.Sprite = sprTWDefeatBg;
        foreach (var thing in mScenery) thing.Node.Active = mDidDefeat && !isTug;
        (mImpostersPanel.Active, CrewmatesPanel.Active) = (!mDidDefeat, mDidDefeat);
        mGameEndScreenCG.Alpha = 0;
        foreach (var place in mImposters.Concat(CrewmatesList)) place.Active = false;
        Run(InitUI(mDidDefeat, players, showHeaderDetails));
    }

    IEnumerator InitUI(bool isLost, List<Player> players, Action showHeaderDetails)
    {
        yield return Wait.Seconds(kWait);
        yield return mGameEndScreenCG.FadeTo(1, kFade);
        showHeaderDetails();
        var places = isLost ? CrewmatesList : mImposters;
        for (int i = 0; i < Math.Min(players.Count, places.Count); i++)
        {
            Show(places[i], players[i], isLost ? "sprite_idle" : i == 0 ? "cop_win" : "idle_victory");
            yield return Wait.Seconds(i == 0 ? kFade : kNext);
        }
        if (isLost) foreach (var thing in mScenery.Append(mDefeatBg)) thing.TintTo(sGrey, kGrey).After(kGrey);
    }

    static void Show(Node place, Player player, string clip)
    {
        place.Active = true;
        place.GetBelow<Skeleton>()!.ShowPlain(player, clip);
        place.GetBelow<Label>()!.Text = ClassicLooks.NameOf(player, kNameLength);
        var size = place.Scale;
        place.Scale = Vector2.Zero;
        place.ScaleTo(size.X, size.Y, 0.3f).With(Ease.OutBack);
    }
}
