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
        foreach (var room in rooms) Fill(room.Key, [.. room]);
    }

    void ClearList()
    {
        foreach (var icon in PlayersGoDict.Values) icon.Destroy();
        PlayersGoDict.Clear();
    }

    /// <summary>Heads in rows beside the name of the room; many of them are smaller.</summary>
    void Fill(DisplayRoomNameScript room, List<Player> players)
    {
        int count = players.Count;
        int rows = (count + kRow - 1) / kRow;
        List<Node> icons = players.ConvertAll(player => LookOf(player).Make(mHouse.Plan));
        // those with caps are taller than wide
        var whole = icons[0].Rect!.Size;
        float scale = SetCellSize(count) / whole.X;
        var step = whole * scale * kFills;
        var middle = mHouse.PlaceOfIcon(room.Icons, new Vector2(Math.Min(count, kRow), rows) * step, []);
        for (int i = 0; i < count; i++)
        {
            int row = i / kRow, inRow = Math.Min(kRow, count - row * kRow);
            var icon = icons[i];
            icon.Get<DevilIcon>()?.SetPlayerColor(ClassicFigure.ColorOf(players[i]));
            icon.Scale = new(scale);
            icon.Rect!.Position = middle + new Vector2(i % kRow - (inRow - 1) / 2f, (rows - 1) / 2f - row) * step;
            // where there is too little floor beside it, the name can still be read
            icon.Index = i;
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
