using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks whether the player wants back into a match that still runs, as soon as the network allows it.</summary>
sealed class RejoinOffer : Component
{
    const float kDelay = 2;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => Schedule(TryRejoinGameWhenNoInternetConnecation, kDelay);

    void TryRejoinGameWhenNoInternetConnecation()
    {
        if (!Game.CheckIfRejoinAvailable()) return;
        if (Device.Network == Network.None) Schedule(TryRejoinGameWhenNoInternetConnecation, kDelay);
        else QZPopUpManager.Instance?.ShowDefaultAlertDialog(REJOIN_GAME, onCloseBtnClicked: CancelRejoinGame, onClickOfPosBtn: RejoinGame, posBtnText: RECONNECT,
            onClickOfNegBtn: CancelRejoinGame, negBtnText: CANCEL, canCloseViaBackButton: false);
    }

    static void RejoinGame() => Game.TryRejoin();

    static void CancelRejoinGame()
    {
        Game.ClearSFSRoomCode();
        Game.ClearPowerUpSlotCounts();
    }
}
