using Protocol.Rooms;

namespace Client;

/// <summary>One member of my squad: face, place, name, knock-outs and health.</summary>
public sealed class SquadDetailScript : Component
{
    const float kLow = 0.33f, kGone = 0.5f;

    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sFriend = Color.Parse("#3FB4FF")!.Value, sDanger = Color.Parse("#FF417F")!.Value;

    [Field] FadeGroup canvasGroup = null!;
    [Field] Image PlayerImage = null!;
    [Field] Panel mBack = null!;
    [Field] Label txtPlayerIndex = null!;
    [Field] Label txtPlayerName = null!;
    [Field] Label txtKillCount = null!;
    [Field] Bar imgProgressBar = null!;
    [Field] Image imgStatusBg = null!;
    [Field] Image imgRevivingFiller = null!;

    string sActorId = "", mStatus = "";
    int mKills = -1;
    bool isMine;

    static State? Room => GameManager.GetInstance().GameData.State;

    public void SetSquadDetail(Actor actor, int place, Color squad)
    {
        (sActorId, isMine) = (actor.Id, actor.IsMe());
        PlayerImage.Sprite = HeroFaces.Of(actor);
        mBack.Color = squad;
        txtPlayerIndex.Text = $"{place}";
        txtPlayerName.Text = HeroCast.NameOf(actor);
    }

    protected override void OnFrame()
    {
        if (Room.GetActorPlayer(sActorId) is not { } player) return;
        int kills = player.GetPlayerStats()?.totalKill ?? 0;
        if (kills != mKills) txtKillCount.Text = $"{mKills = kills}";
        bool isOut = player.GetNumberOfLives() < 1, isDown = !isOut && player.IsDown();
        ShowStatus(Room.FindOne(Types.LEFT_PLAYER, sActorId) is not null ? "offline" : isOut ? "minimap_dead" : isDown ? "minimap_down" : "");
        ShowHealth(player, isOut, isDown);
        var timer = player.GetTimer(Ids.PLAYER_REVIVE_TIMER);
        imgRevivingFiller.Fill = isDown && timer is { TimeFull: > 0 } ? 1 - (float)timer.TimeLeft / timer.TimeFull : 0;
    }

    void ShowHealth(Actor player, bool isOut, bool isDown)
    {
        float most = GameManager.GetInstance().GameObjectData.PWPlayerDict.GetValueOrDefault(sActorId) is PWPlayerController { InputController.PlayerHealth: { } health } ? health.Maximum : 1;
        float share = isOut ? 0 : Math.Clamp((player.GetHealth()?.health ?? most) / MathF.Max(1, most), 0, 1);
        imgProgressBar.Value += (share - imgProgressBar.Value) * MathF.Min(1, 8 * Clock.Delta);
        imgProgressBar.Color = isDown || share <= kLow ? sDanger : isMine ? sMine : sFriend;
    }

    void ShowStatus(string status)
    {
        if (status == mStatus) return;
        mStatus = status;
        imgStatusBg.Node.Active = status.Length > 0;
        if (status.Length > 0) imgStatusBg.Sprite = Content.Get<Sprite>(status);
        canvasGroup.Alpha = status is "offline" or "minimap_dead" ? kGone : 1;
        Node.Punch(new(0.08f, 0.08f), 0.35f);
    }
}
