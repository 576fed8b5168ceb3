using Protocol.Rooms;

namespace Client;

/// <summary>One of the three best players, in the list next to the podium.</summary>
public sealed class BattleRoyaleVictoryCellView : Component
{
    const int kMaxNameLength = 14;
    const float kMyScale = 1.2f;

    [Field] Node contentPanel = null!;
    [Field] Label playerName = null!;
    [Field] Button playerAvatar = null!;
    [Field] Image playerAvatarIcon = null!;
    [Field] Image rankImage = null!;
    [Field] Label playerRank = null!;

    /// <summary>The player whom this row shows.</summary>
    IPlayer? mCurrentPlayer;

    static State? Room => GameManager.GetInstance().GameData.State;

    protected override void OnCreated() => playerAvatar.Tapped += () => PlayerStatsCard.ShowProfile(mCurrentPlayer);

    public void InitialiseRow(string playerId, int rank, IPlayer currentPlayer)
    {
        mCurrentPlayer = currentPlayer;
        bool isMyPlayer = VLSDKManager.IsMe(playerId);
        // The player's actor in the room's state, which also contains the hero.
        var actor = Room.GetActorPlayerSEId(playerId);
        string name = Label.Escape(QZ_UtilityClass.GetShortenedString(actor.Avatar()?.DisplayName ?? "", kMaxNameLength));
        playerName.Text = isMyPlayer ? name + ScriptLocalization.Get("(YOU)") : name;
        playerAvatar.Interactable = !isMyPlayer;
        BattleRoyalePlayerStatsCard.SetRankUI(rank, rankImage, playerRank);
        if (actor.GetHeroData()?.GetPlayerHero()?.HeroAvatar is { } look)
            playerAvatarIcon.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
        contentPanel.Scale = new(isMyPlayer ? kMyScale : 1);
    }
}
