using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The doll's house that tells how many are in each room, and not who. Open hunters stand out.</summary>
public sealed class AdminScreen : PopUp
{
    const float kEvery = 1, kSmallest = 30, kFills = 0.9f;
    const int kRow = 4;

    [Field] DollsHouse mHouse = null!;
    [Field] Image img_FullBg = null!;
    [Field] Template prfb_PlayeriCon = null!, prfb_DeviliCon = null!, mCop = null!, mRobber = null!, mCaught = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Label mAdminLabel = null!;

    /// <summary>The head of each who is in a room.</summary>
    readonly Dictionary<string, Node> PlayersGoDict = [];

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mCloseBtn.Tapped += OnTapOfCloseButton;
        mAdminLabel.Text = QZ_UI_Screen_Strings.ADMIN;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this, PlayerCanvasMode.InCam_AdminUI_Emergency);
        img_FullBg.Color = DollsHouse.Backdrop;
        Schedule(ShowPlayerPos, 0, kEvery);
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled() => Game.ReleaseMe(this);

    public void ShowPlayerPos()
    {
        ClearList();
        ShowMainPlayerPosAndAll();
    }

    void ShowMainPlayerPosAndAll()
    {
        var rooms = from figure in Game.ClassicPeople()
                    let player = figure.Player
                    where player is { IsAlive: true, IsSpectator: false } && MatchFamilies.Current?.IsOnTable(player) != false
                    let room = MapThings.RoomAt(figure.Node.WorldPosition + Feet.ToMiddle)
                    where room != null
                    group player by room;
        foreach (var room in rooms) Fill(DollsHouse.PlaceOf(room.Key.Icons), [.. room]);
    }

    void ClearList()
    {
        foreach (var icon in PlayersGoDict.Values) icon.Destroy();
        PlayersGoDict.Clear();
    }

    /// <summary>Heads in rows round the middle of the room; many of them are smaller.</summary>
    void Fill(Vector2 middle, List<Player> players)
    {
        int count = players.Count;
        float size = SetCellSize(count), step = size * kFills;
        int rows = (count + kRow - 1) / kRow;
        for (int i = 0; i < count; i++)
        {
            int row = i / kRow, inRow = Math.Min(kRow, count - row * kRow);
            var icon = LookOf(players[i]).Make(mHouse.Plan);
            icon.Get<DevilIcon>()?.SetPlayerColor(ClassicFigure.ColorOf(players[i]));
            icon.Scale = new(size / icon.Rect!.Size.X);
            icon.Rect.Position = middle + new Vector2((i % kRow - (inRow - 1) / 2f) * step, ((rows - 1) / 2f - row) * step);
            PlayersGoDict[players[i].Id] = icon;
        }
    }

    /// <summary>The rooms of the prison are smaller.</summary>
    static float SetCellSize(int count) => MathF.Max(kSmallest, DollsHouse.IsPrison ? 60 - 5 * count : 70 - 4 * count);

    Template LookOf(Player player) => (player.IsDevil, MatchTraits.Current.Hunters) switch
    {
        (true, HunterKind.Seekers) => prfb_DeviliCon,
        (true, HunterKind.Cops) => mCop,
        (false, HunterKind.Cops) => player.IsCaptured ? mCaught : mRobber,
        _ => prfb_PlayeriCon,
    };

    public static void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.AdminScreenPopupId);

    static void OnTapOfCloseButton()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ClosedButtonOnTap();
    }
}
