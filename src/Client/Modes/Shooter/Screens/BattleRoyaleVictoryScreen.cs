using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The podium after a battle royale: the last player standing, or the last squad around its best player.</summary>
public sealed class BattleRoyaleVictoryScreen : VictoryScreen
{
    const string kMusicKey = "Victory";
    const float kMateSpacing = 270, kMateScale = 0.75f, kPause = 1;

    /// <summary>Figures who cheer next to the winner of a solo match.</summary>
    [Field] Node mFans = null!;
    [Field] Label txtHeader = null!;
    [Field] VictorySide mStage = null!;
    [Field] VictorySide.Weather mSunshine = null!;
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Node playerAvatarHolder = null!;
    [Field] Node HorizontalLayout = null!;
    [Field] Node mProgressBarBg = null!;
    [Field] Bar mProgressBarFiller = null!;
    [Field] Label trophyText = null!;
    /// <summary>Rank of the player's squad, shown if another squad has won.</summary>
    [Field] Label mMyRank = null!;
    [Field] float fProgressBarDelay = 0.5f;
    [Field] float fProgressBarTimer = 6;
    /// <summary>The three best players of a solo match.</summary>
    [Field] List<BattleRoyaleVictoryCellView> mPlaces = [];

    bool bViaSetting;

    protected override GAME_END Outcome => MyRank == 1 ? GAME_END.WIN : GAME_END.LOST;
    /// <summary>Always false: offers count a battle royale as played, but never as won.</summary>
    protected override bool CountsAsWon => false;

    int MyRank
    {
        get
        {
            // The winners are all squads by rank. In a solo match, a squad has the id of its only player.
            string myId = myActor?.Id ?? "";
            int index = Room.GetWinnerComp()?.Winners?.IndexOf(myId) ?? -1;
            return index >= 0 ? index + 1 : Room.GetSquadRank(myActor.PlayerIds()?.SquadId);
        }
    }

    /// <param name="viaSettings">True if the player leaves through the settings. This screen then offers no other match.</param>
    public static void Open(bool viaSettings = false, bool shouldHideCurrentScreen = false) => UIManager.Instance.QueuePush(
        ScreenId.BattleRoyaleVictoryScreenId, new() { ["via"] = viaSettings ? "settings" : "" }, shouldHideCurrentScreen: shouldHideCurrentScreen);

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        bViaSetting = data.TryGet<string>("via", out var from) && from == "settings";
        if (Room.GetWinnerComp()?.Winners is [var winningSquad, ..]) Run(Show(winningSquad));
        // Without a winner there is nobody to show, so the results follow at once.
        else ReMatch();
    }

    protected override void OnGameEndResponse(GameEndResponse response) => Run(ShowTrophies());

    IEnumerator Show(string winningSquad)
    {
        bool squads = Game.IsSquadBRGameMode();
        mFans.Active = !squads;
        var players = Room.GetSquadPlayersById(winningSquad);
        ShowHeaderAndBar(winningSquad, squads);
        bool hasSquadColors = squads && players.Count > 0;
        mStage.Shine(hasSquadColors ? SunshineOf(players[0]) : mSunshine);
        PlayPodiumMusic(kMusicKey);
        playerAvatarHolder.Active = players.Count > 0;
        if (playerAvatarHolder.Active)
        {
            var champion = squads ? DrawSquad(players) : Draw(players[0], isShowRank: true);
            champion.ShowPlayerEmote();
        }
        ShowOutcome();
        mMyRank.Node.Parent!.Active = squads && Outcome == GAME_END.LOST && !myActor.IsSpectator();
        mMyRank.Text = $"{ScriptLocalization.Get("YOUR SQUAD RANKED")} #{MyRank}";
        ShowPlaces(squads ? [] : Room.GetWinnerComp()!.Winners);
        // The rewards may have arrived before this screen was opened.
        if (Game.GetGameEndDisplayStats().gameEndResponse is not null) Run(ShowTrophies());
        yield return Wait.Seconds(kPause);
        mParticleParent.Active = true;
        if (!squads) ShowButtons(mayReplay: !bViaSetting);
        // Counts this match. After a few, the home screen announces a hero that can be upgraded.
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
    }

    void ShowHeaderAndBar(string winningSquad, bool squads)
    {
        txtHeader.Text = squads
            ? $"<color=#FFFF00>#{Room.GetSquadRank(winningSquad)}</color> {ScriptLocalization.Get("ULTIMATE BATTLE SQUAD!")}"
            : ScriptLocalization.Get("ROYALE CHAMPION");
        mProgressBarBg.Active = squads;
        // The bar counts down to the results.
        if (squads)
            Tween.Value(this, 1, 0, fProgressBarTimer, value => mProgressBarFiller.Value = value).With(Ease.Linear).After(fProgressBarDelay).OnEnd(ReMatch);
    }

    /// <summary>Shows the best players of a solo match. Rows without a player are hidden, so an empty list hides all.</summary>
    void ShowPlaces(List<string> squadsByRank)
    {
        for (int i = 0; i < mPlaces.Count; i++)
        {
            var player = i < squadsByRank.Count ? FindSoloPlayer(squadsByRank[i]) : null;
            mPlaces[i].Node.Active = player != null;
            if (player != null) mPlaces[i].InitialiseRow(player.Id, i + 1, player);
        }
    }

    /// <summary>Finds the player of a squad in a solo match, where each squad has only one.</summary>
    static IPlayer? FindSoloPlayer(string squadId)
    {
        Actor? actor = Room.GetSquadPlayersById(squadId).FirstOrDefault();
        if (actor.PlayerIds() is not { } ids) return null;
        return Game.GameData.MatchPlayers()?.Find(player => player.Id == ids.SEId);
    }

    VictorySide.Weather SunshineOf(Actor member)
    {
        var colors = SquadBattleRoyalInfo.Find(squadColorInfo.SquadRevealColor, SquadBattleRoyalInfo.AnimalOf(member));
        // The top colour of a squad is the lighter one, but the sky is lighter at the horizon than above.
        return new()
        {
            Zenith = colors.BottomGradientColor,
            Horizon = colors.TopGradientColor,
            Floor = Color.Mix(colors.BottomGradientColor, mSunshine.Floor, 0.6f),
        };
    }

    void ShowOutcome()
    {
        if (myActor.IsSpectator()) return;
        gameEndHeaderInfoPanelScript.SetHeaderInfo(Outcome, fDelay: 0);
        gameEndHeaderInfoPanelScript.ShowLines(false);
    }

    IEnumerator ShowTrophies()
    {
        yield return Wait.Seconds(kPause);
        // Updates the header. The number of trophies that it shows is copied below.
        ShowOutcome();
        yield return Wait.Seconds(kPause);
        var plate = trophyText.Node.Parent!;
        trophyText.Text = gameEndHeaderInfoPanelScript.GetTrophies();
        plate.Active = true;
        plate.Punch(new(0.25f, 0.25f), time: 0.4f);
    }

    /// <summary>Shows the squad with its best player in front and the others on both sides.</summary>
    /// <returns>The player in front.</returns>
    PumbleWarVictoryAvatarScript DrawSquad(List<Actor> players)
    {
        // The best player of the whole match may belong to another squad. Then the highest score counts.
        var best = players.MaxBy(player => (player.GetPlayerMVP() is { isMVP: true }, player.GetScore()))!;
        var mates = players.FindAll(player => player != best);
        for (int i = 0; i < mates.Count; i++)
        {
            bool isLeft = i % 2 == 1;
            var mate = Draw(mates[i], isShowRank: false, facesRight: isLeft, delay: 0.1f * (i + 1));
            float distance = kMateSpacing * (i / 2 + 1);
            mate.Rect.Position = new(isLeft ? -distance : distance, 0);
            mate.Node.Scale *= kMateScale;
        }
        // The player who is drawn last stands in front.
        return Draw(best, isShowRank: false);
    }

    PumbleWarVictoryAvatarScript Draw(Actor player, bool isShowRank, bool facesRight = true, float delay = 0)
    {
        var avatar = mAvatar.Make(HorizontalLayout).Get<PumbleWarVictoryAvatarScript>()!;
        avatar.SetAvatar(player, isWinner: true, showMyPlayer: false, rank: 1, showScore: false, isBattleRoyale: true, isShowRank, isSquadBREmote: true);
        avatar.Face(facesRight, isBlue: player.IsInMySquad());
        avatar.DropOntoPodium(delay);
        return avatar;
    }
}
