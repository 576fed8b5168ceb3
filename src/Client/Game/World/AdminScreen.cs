using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A map that shows how many players are in each room. It only shows their roles in modes in which everybody knows them.</summary>
public sealed class AdminScreen : PopUp
{
    const float kUpdateInterval = 1, kMinIconSize = 30, kSpacing = 0.9f;
    const int kIconsPerRow = 4;

    [Field] DollsHouse mHouse = null!;
    [Field] Image img_FullBg = null!;
    [Field] Template prfb_PlayeriCon = null!, prfb_DeviliCon = null!, mCop = null!, mRobber = null!, mCaught = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Label mAdminLabel = null!;

    /// <summary>Icons of the players who are in a room, by player id.</summary>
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
        Schedule(ShowPlayerPos, after: 0, every: kUpdateInterval);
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
                    where player is { IsAlive: true, IsSpectator: false } && (MatchFamilies.Current?.IsOnAdminMap(player) ?? true)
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

    /// <summary>Places the icons of a room's players in rows beside its name. If there are many, they are smaller.</summary>
    void Fill(DisplayRoomNameScript room, List<Player> players)
    {
        int count = players.Count;
        int rows = (count + kIconsPerRow - 1) / kIconsPerRow;
        List<Node> icons = players.ConvertAll(player => TemplateFor(player).Make(mHouse.Plan));
        // Some icons have a cap, and are taller than wide.
        var iconSize = icons[0].Rect!.Size;
        float scale = SetCellSize(count) / iconSize.X;
        var step = iconSize * scale * kSpacing;
        var sizeOfAll = new Vector2(Math.Min(count, kIconsPerRow), rows) * step;
        var middle = mHouse.PlaceOfIcon(room.Icons, sizeOfAll, others: []);
        for (int i = 0; i < count; i++)
        {
            int row = i / kIconsPerRow;
            int iconsInRow = Math.Min(kIconsPerRow, count - row * kIconsPerRow);
            // Steps from the middle to the icon. Each row is centred, and so are the rows as a whole.
            float right = i % kIconsPerRow - (iconsInRow - 1) / 2f;
            float up = (rows - 1) / 2f - row;
            var icon = icons[i];
            icon.Get<DevilIcon>()?.SetPlayerColor(ClassicFigure.ColorOf(players[i]));
            icon.Scale = new(scale);
            icon.Rect!.Position = middle + new Vector2(right, up) * step;
            // Puts the icon behind the room's name, so that the name can be read if they overlap.
            icon.Index = i;
            PlayersGoDict[players[i].Id] = icon;
        }
    }

    /// <summary>Width of an icon, which shrinks with the number of icons in the room. The rooms of the prison are smaller.</summary>
    static float SetCellSize(int count)
    {
        float size = DollsHouse.IsPrison ? 60 - 5 * count : 70 - 4 * count;
        return MathF.Max(kMinIconSize, size);
    }

    Template TemplateFor(Player player) => (player.IsDevil, MatchTraits.Current.Hunters) switch
    {
        (true, HunterKind.Seekers) => prfb_DeviliCon,
        (true, HunterKind.Cops) => mCop,
        (false, HunterKind.Cops) => player.IsCaptured ? mCaught : mRobber,
        _ => prfb_PlayeriCon,
    };

    /// <summary>Closes the screen without a sound. A tap on the close button calls <see cref="OnTapOfCloseButton"/>, which also plays the click.</summary>
    public static void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.AdminScreenPopupId);

    static void OnTapOfCloseButton()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        ClosedButtonOnTap();
    }
}
