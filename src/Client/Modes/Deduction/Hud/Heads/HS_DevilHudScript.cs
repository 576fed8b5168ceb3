/*
 * Ties one seeker badge to a player id and refills its icon as that seeker's kill cooldown runs
 * down. HideSeekHUD calls SetDevil on each badge it needs, and later DevileLeftGame, which swaps
 * in the ghost sprite and ends the refilling.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The icon of a seeker in the bar at the top. It fills up during the cooldown.</summary>
public sealed class HS_DevilHudScript : Component
{
    [Field] Image img_DevilIcon = null!;
    [Field] Sprite sptrGhost = null!;
    [Field] Node mOffline = null!, mMeArrow = null!;

    string mId = "";
    bool mHasLeft;

    Player? sDevil => GameManager.GetInstance().GameData.GetPlayerById(mId);

    protected override void OnCreated() => mOffline.Active = false;

    public void SetDevil(Player player)
    {
        mId = player.Id;
        Node.GetBelow<VoiceChatPlayerUI>()!.Init(mId);
        img_DevilIcon.Color = ClassicFigure.ColorOf(player);
        mMeArrow.Active = player.IsMe;
    }

    protected override void OnFrame()
    {
        if (mHasLeft || sDevil is not { LeftReason: LeaveGameReason.NONE } devil) return;
        float left = devil.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0;
        float total = devil.TimeLeftStartForTimerType(TimerType.KILL_COOLDOWN) ?? 0;
        bool isWaiting = left > 0 && total > 0;
        // With 10 of 40 seconds left, the icon is 1 - 10 / 40 = 0.75 full. Without a cooldown it
        // is full, and a total of 0 is never divided by.
        img_DevilIcon.Fill = isWaiting ? 1 - left / total : 1;
    }

    public void DevileLeftGame(string? pId)
    {
        if (mId.Length == 0 || pId != mId) return;
        mHasLeft = true;
        img_DevilIcon.Fill = 1;
        img_DevilIcon.Sprite = sptrGhost;
        mOffline.Active = true;
    }
}
