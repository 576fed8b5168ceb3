using Protocol.Rooms;

namespace Client;

/// <summary>Shows the stages of each round of Coin Frenzy, as the room reports them.</summary>
public sealed class GFGStateManager : PartyStage
{
    [Field] CoinFrenzyGridManager CoinFrenzyGridManager = null!;
    [Field] CoinFrenzySpawnPosition mSeats = null!;

    protected override string StatusId => Ids.GFG_STATUS;
    protected override int Round => CoinFrenzyGridManager.GetCurrentWave();
    public override bool KeepsFigures => PartyRoom.PartyStatus == Statuses.DPG_IN_MINIGAME;

    public override Vector2 GetSpawnPos(Actor player) => mSeats.GetSpawnPos(player);

    protected override void Show(string stage, bool isLive)
    {
        var grid = CoinFrenzyGridManager;
        grid.SpectateButtonEnable(stage is not (Statuses.GG_JUMP_STAGE or Statuses.GG_COIN_INVISIBLE_STAGE or Statuses.GG_RETURN_TO_BASE_STAGE));
        if (!isLive)
        {
            // The client has missed the stages that put the players on their tiles and show the coins.
            grid.PlayerPlasedOnTile();
            grid.InitBlockCoin();
        }
        switch (stage)
        {
            case Statuses.GG_TEAM_REVEAL: grid.PlayerPlasedOnTile(); break;
            case Statuses.GG_ROUND_OVERLAY: grid.RoundOverlay(); break;
            case Statuses.GG_COIN_SPIN_STAGE: grid.CoinSpinStage(); break;
            case Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE: grid.MainPlatformSelectionStage(); break;
            // Players who join late can still choose a tile in these stages.
            case Statuses.GG_PLATFORM_PRESELECTION_STAGE or Statuses.GG_PLATFORM_SELECTION_STAGE or Statuses.GG_PLATFORM_READY_STAGE when !isLive:
                grid.MainPlatformSelectionStage();
                break;
            case Statuses.GG_PLATFORM_EDIT_STAGE: grid.PlatformEditStage(); break;
            case Statuses.GG_JUMP_STAGE: grid.JumpStage(); break;
            case Statuses.GG_RETURN_TO_BASE_STAGE: grid.ReturnToBaseStage(); break;
            case Statuses.GG_POINT_FEEDBACK_STAGE: grid.PointFeedbackStage(); break;
        }
    }

    protected override void CatchUp() => CoinFrenzyGridManager.ResendChoice();

    public override void PlayForMe(DPGPlayerController me) => CoinFrenzyGridManager.PlayForMe(me);
}
