using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The stage after a royale: the last one standing, or the last squad round its best.</summary>
public sealed class BattleRoyaleVictoryScreen : VictoryScreen
{
    const float kBeside = 270, kBehind = 40, kFront = 1.1f, kSmaller = 0.75f;

    [Field] Label txtHeader = null!;
    [Field] Node playerAvatarHolder = null!;
    [Field] Node mProgressBarBg = null!;
    [Field] Bar mProgressBarFiller = null!;
    [Field] float fProgressBarDelay = 0.5f;
    [Field] float fProgressBarTimer = 6;

    bool bViaSetting;

    protected override GAME_END Outcome => MyRank == 1 && !myActor.IsEleminated() ? GAME_END.WIN : GAME_END.LOST;

    int MyRank => Room.GetWinnerComp()?.Winners?.IndexOf(myActor?.Id ?? "") is >= 0 and var place ? place + 1 : Room.GetSquadRank(myActor.PlayerIds()?.SquadId);

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        bViaSetting = data.TryGet<string>("via", out var from) && from == "settings";
        if (Room.GetWinnerComp()?.Winners is [var winner, ..]) Run(Show(winner));
        else ReMatch();
    }

    protected override void OnGameEndResponse(GameEndResponse response) => ShowOutcome();

    IEnumerator Show(string winner)
    {
        bool squads = Game.IsSquadBRGameMode();
        txtHeader.Text = squads
            ? $"<color=#FFFF00>#{Room.GetSquadRank(winner)}</color> {ScriptLocalization.Get("ULTIMATE BATTLE SQUAD!")}"
            : ScriptLocalization.Get("ROYALE CHAMPION");
        txtHeader.Node.Punch(new(0.3f, 0.3f), 0.5f, 3);
        QZ_SoundManager.Instance.PlayAudioClip("Victory");
        mProgressBarBg.Active = squads;
        if (squads) Tween.Value(this, 1, 0, fProgressBarTimer, value => mProgressBarFiller.Value = value).With(Ease.Linear).After(fProgressBarDelay).OnEnd(ReMatch);
        Place(Room.GetSquadPlayersById(winner), squads)?.ShowPlayerEmote();
        ShowOutcome();
        yield return Wait.Seconds(1);
        Cheer();
        if (!squads) ShowButtons(mayReplay: !bViaSetting);
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
    }

    void ShowOutcome()
    {
        if (!myActor.IsSpectator()) gameEndHeaderInfoPanelScript.SetHeaderInfo(Outcome, 1);
    }

    /// <summary>The best stands in front, the others behind him on both sides.</summary>
    /// <returns>Who stands in front.</returns>
    PumbleWarVictoryAvatarScript? Place(List<Actor> players, bool squads)
    {
        PumbleWarVictoryAvatarScript? avatar = null;
        foreach (var (i, player) in players.OrderBy(player => player.GetPlayerMVP() is { isMVP: true }).Index())
        {
            bool isFront = i == players.Count - 1, isLeft = i % 2 == 1;
            avatar = mAvatar.Make(playerAvatarHolder).Get<PumbleWarVictoryAvatarScript>()!;
            avatar.Rect.Position = isFront ? Vector2.Zero : new((isLeft ? -kBeside : kBeside) * (i / 2 + 1), kBehind);
            avatar.Node.Scale = new(kFront * (isFront ? 1 : kSmaller));
            avatar.SetAvatar(player, isWinner: true, showMyPlayer: false, rank: 1, showScore: false, isBattleRoyale: true, isShowRank: !squads);
            avatar.Face(right: isLeft || isFront, isBlue: player.IsInMySquad());
            avatar.HopOn(0.1f * i);
        }
        return avatar;
    }
}
