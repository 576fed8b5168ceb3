using Protocol.Rooms;

namespace Client;

/// <summary>The icon of a cop or robber in the bar at the top: free, captured, in the maze or gone.</summary>
public sealed class PlayerIconJailbreakHUD : Component
{
    [Field] Image? PlayerNormalHead;
    [Field] Node PlayerJailHat = null!, PlayerCapturedHat = null!, PlayerCopHat = null!, mTickMark = null!, mOffline = null!;
    [Field] Node? mMazeiCon, mMeArrow;

    public string pId { get; private set; } = "";

    protected override void OnCreated()
    {
        mOffline.Active = mTickMark.Active = false;
        mMazeiCon?.Active = false;
    }

    public void SetPlayerColor(Color color, string pId)
    {
        this.pId = pId;
        Node.GetBelow<VoiceChatPlayerUI>()!.Init(pId);
        PlayerNormalHead?.Color = color;
        mMeArrow?.Active = GameManager.GetInstance().GameData.GetPlayerById(pId) is { IsMe: true };
        CheckforDisconnect();
    }

    /// <param name="isDevil">True for cops, who have the devils' role in this mode.</param>
    public void SetPlayerCaptured(bool isCaptured, bool isDevil)
    {
        PlayerCopHat.Active = isDevil;
        // Despite its name, this is the cap that robbers wear until they are captured.
        PlayerJailHat.Active = !isDevil && !isCaptured;
        PlayerCapturedHat.Active = isCaptured;
        CheckforDisconnect();
    }

    void CheckforDisconnect()
    {
        if (GameManager.GetInstance().GameData.Game?.LeftPlayers?.Exists(player => player.Id == pId) != true) return;
        mOffline.Active = true;
        mMazeiCon?.Active = false;
    }

    public void SetTaskDone(bool isTaskDone) => mTickMark.Active = isTaskDone;

    public void UpdateMazeiCon(bool bValues) => mMazeiCon?.Active = bValues && !mOffline.Active;
}
