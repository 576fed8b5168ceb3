using Protocol.Rooms;

namespace Client;

/// <summary>A party player's figure in the arena: his look, his name above him, the arrow over me and the rings under my squad.</summary>
public sealed class PlayerAvatarController : Component
{
    const float kCheckEvery = 0.3f, kMoveTime = 0.29f, kAbove = 0.75f, kGhostAbove = 0.95f, kHighest = 2.25f, kUnknownHeight = 1.1f;
    const float kArrowLow = 0.7f, kArrowHigh = 1, kArrowTime = 0.5f;
    const int kNameLength = 12;
    const string kBombGame = "ptb";

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node? mArrow;
    [Field] Image? sprArrowColor;
    [Field] Node mRing = null!;
    [Field] Image sprRingColor = null!;
    [Field] Node sprWhiteRingImge = null!;
    float fUpdateNamePos = kCheckEvery;

    public Actor? Player { get; private set; }

    static State? Room => GameManager.GetInstance().GameData.State;
    string Squad => Player.PlayerIds()?.SquadId ?? "";

    public void Init(Actor player)
    {
        Player = player;
        DisplayName();
        SetPlayerColor();
    }

    public void DisplayName()
    {
        bool isMe = Player.IsMe() && !Player.IsSpectator();
        nameLabel.Node.Active = true;
        nameLabel.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(Player.Avatar()?.DisplayName ?? "", kNameLength));
        if (mArrow != null) mArrow.Active = isMe;
        var color = GameManager.GetSquardColor(Squad);
        if (isMe && Squad != "" && sprArrowColor != null) sprArrowColor.Color = color;
        var mine = Room.MyPlayer();
        mRing.Active = !mine.IsSpectator() && Squad != "" && mine.PlayerIds()?.SquadId == Squad;
        sprRingColor.Color = color;
        sprWhiteRingImge.Active = isMe;
    }

    public void SetPlayerColor()
    {
        if (Player is { } player && !player.IsSpectator() && player.Avatar() is { } avatar) SetPlayerCustomization(avatar, true).Forget();
    }

    public async Task SetPlayerCustomization(IAvatar avatar, bool shouldUpdateNamePosition)
    {
        await AvatarManager.Instance.ShowPlayer(avatar, HumanAnim, "idle", true);
        if (shouldUpdateNamePosition && this.IsAlive()) SetPlayerNamePos();
    }

    public void SetPlayerNamePos() => nameLabel.Node.Position = new(0, Height + kAbove);

    public float GetPlayerHeight()
    {
        if (!HumanAnim.IsReady) return kUnknownHeight;
        SetPlayerNamePos();
        return Height;
    }

    public void HideName()
    {
        nameLabel.Text = "";
        mRing.Active = false;
        if (mArrow != null) mArrow.Active = false;
    }

    public void SetSortOrder(int order)
    {
        HumanAnim.SortOrder = order;
        nameLabel.SortOrder = order + 1;
    }

    public void DPGSetPlayerIndicatorColor(bool animate, bool resetColor)
    {
        if (mArrow != null)
        {
            Tween.StopAll(mArrow);
            if (animate) mArrow.MoveTo(null, kArrowHigh, kArrowTime).Loop(-1, LoopKind.Back);
            else mArrow.Position = mArrow.Position with { Y = kArrowLow };
        }
        if (sprArrowColor != null) sprArrowColor.Color = resetColor ? GameManager.GetSquardColor(Squad) : new Color(1, 0, 0);
    }

    public void SetSpectatorSkin() => BecomeGhost().Forget();

    protected override void OnFrame()
    {
        fUpdateNamePos -= Clock.Delta;
        if (fUpdateNamePos > 0) return;
        fUpdateNamePos = kCheckEvery;
        if (GameManager.GetInstance().CurrentDPGMiniGameId != kBombGame) return;
        float y = MathF.Min(Height, kHighest) + (Player.IsSpectator() ? kGhostAbove : kAbove);
        if (nameLabel.Node.Position != new Vector2(0, y)) nameLabel.Node.MoveTo(0, y, kMoveTime);
    }

    float Height => MathF.Round(HumanAnim.Top, 2);

    async Task BecomeGhost()
    {
        if (await AvatarManager.Instance.GetSpectatorSkeletonAsset() is not { } ghost || !HumanAnim.IsAlive()) return;
        HumanAnim.Skin = "default";
        HumanAnim.Data = ghost;
        HumanAnim.Play(0, "idle", true);
    }
}
