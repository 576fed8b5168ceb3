using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The devil's map: one tap breaks something in the house.</summary>
public sealed class SabotageMapScreen : PopUp
{
    static readonly (string Id, string Place)[] sMansion = [("S1", "SF1"), ("S2", "SF2.1"), ("S3", "SF3")];
    static readonly (string Id, string Place)[] sPrison = [("JBS1", "JBSF1"), ("JBS2", "JBSF2"), ("JBS3", "JBSF3")];

    /// <summary>So far apart they lie on a plan without its house.</summary>
    const float kApart = 15;
    const float kButton = 100;

    [Field] DollsHouse mHouse = null!;
    [Field] Template mSabotageButton = null!;
    [Field] Button mCloseBtn = null!;

    readonly List<SabotageButton> mButtons = [];

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup() => mCloseBtn.Tapped += OnTapOfCloseButton;

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        foreach (var (id, repair) in Game.GameData.Map == GameMap.PRISON ? sPrison : sMansion)
        {
            var button = mSabotageButton.Make(mHouse.Plan).Get<SabotageButton>()!;
            var place = MapThings.All.Find(thing => thing.TaskId == repair)?.Node.WorldPosition ?? new(mButtons.Count * kApart, 0);
            button.Take(Content.Get<Sprite>($"sabotage_{id}")!, mHouse.PlaceOfIcon(place, kButton), () => Sabotage(id));
            mButtons.Add(button);
        }
    }

    public override void OnPop() => PopFinished();

    protected override void OnFrame()
    {
        if (Game.GameData.Game is not { } room) return;
        var left = room.TimeLeftForTimerType(TimerType.SABOTAGE_COOLDOWN) ?? 0;
        var wait = Game.GameData.GetActiveSabotageId() is not null ? 1 : left / (room.TimeLeftStartForTimerType(TimerType.SABOTAGE_COOLDOWN) ?? 1);
        foreach (var button in mButtons) button.SetWait(wait);
    }

    protected override void OnDisabled()
    {
        if (Game.PlayerCanvasMode == PlayerCanvasMode.eInGameUI && Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS)
            Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
    }

    static void Sabotage(string id)
    {
        Game.SFS.StartTask(id);
        QZPlayerProfileInfoManager.TotalSaboatges++;
        ClosedButtonOnTap();
    }

    static void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.SabotageScreenId);

    static void OnTapOfCloseButton()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ClosedButtonOnTap();
    }
}
