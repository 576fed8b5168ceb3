using Protocol.Rooms;

namespace Client;

/// <summary>The icon of a hiding player in the bar at the top. Shows whether the player is alive or a ghost, has finished their tasks, or has left.</summary>
public sealed class PlayerIconWithCross : Component
{
    [Field] Image? PlayerHead, PlayerGhoat, Goggles;
    [Field] Node mGhostRedBg = null!, mTickMark = null!, mOffline = null!;
    [Field] Node? mMeArrow;

    public string pId { get; private set; } = "";

    protected override void OnCreated() => mOffline.Active = mTickMark.Active = mGhostRedBg.Active = false;

    /// <summary>Assigns the icon to a player: shows their colour and voice chat, and an arrow if it is the local player.</summary>
    public void SetPlayerColor(Color color, string pId)
    {
        this.pId = pId;
        Node.GetBelow<VoiceChatPlayerUI>()!.Init(pId);
        PlayerHead?.Color = color;
        PlayerGhoat?.Color = color;
        mMeArrow?.Active = GameManager.GetInstance().GameData.GetPlayerById(pId) is { IsMe: true };
    }

    public void SetPlayerCross(Player player)
    {
        bool isAlive = !player.IsDead;
        Goggles?.Node.Active = isAlive;
        PlayerHead?.Node.Active = isAlive;
        PlayerGhoat?.Node.Active = !isAlive;
        mGhostRedBg.Active = !isAlive;
        mOffline.Active = player.LeftReason != LeaveGameReason.NONE;
    }

    public void SetTaskDone(bool isTaskDone) => mTickMark.Active = isTaskDone;
}
