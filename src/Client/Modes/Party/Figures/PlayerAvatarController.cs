using Protocol.Rooms;

namespace Client;

/// <summary>A party player's figure in the arena: his look, his name, the ring of his squad, and the arrow over me.</summary>
public sealed class PlayerAvatarController : Component
{
    const float kArrowGap = 0.02f, kArrowRise = 0.16f, kArrowTime = 0.5f, kMeasures = 0.3f;
    const int kNameLength = 12;
    /// <summary>So far I stand before everybody else, so that no crowd hides me.</summary>
    const int kInFront = 2;

    /// <summary>Once I am out only who stands so little before me is drawn behind me: whoever still plays must be seen.</summary>
    const float kSameSpot = 0.5f;

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node? mArrow;
    [Field] Image? sprArrowColor;
    [Field] Node mRing = null!;
    [Field] Image sprRingColor = null!;
    /// <summary>A light round my ring.</summary>
    [Field] Image? mHalo;

    bool mIsArrowDancing;
    int mSortOrder;

    public Actor? Player { get; private set; }
    public Node? Arrow => mArrow;
    public Box? Name => nameLabel.Node.IsActive && nameLabel.Text != "" ? nameLabel.Bounds : null;

    /// <summary>From the middle of his feet, where somebody stands close before him; whatever of that one still lies there must not hide the name.</summary>
    public float NameAside
    {
        set
        {
            nameLabel.Node.Position = nameLabel.Node.Position with { X = value };
            if (value != 0) nameLabel.SortOrder = kInFront + 1;
        }
    }

    public Color ArrowColor => sprArrowColor?.Color ?? Color.White;

    static State? Room => GameManager.GetInstance().GameData.State;
    string Squad => Player.PlayerIds()?.SquadId ?? "";

    protected override void OnCreated() => Schedule(FollowHeight, kMeasures, kMeasures);

    /// <summary>From the feet to the tip of the hat.</summary>
    public float GetPlayerHeight() => HumanAnim.Top * HumanAnim.Node.Scale.Y;

    public void Init(Actor player)
    {
        Player = player;
        DisplayName();
        SetSortOrder(mSortOrder);
    }

    /// <summary>In a crowd the names of other squads would only lie on people's faces.</summary>
    public void DisplayName()
    {
        if (Player.IsSpectator()) return;
        bool isMe = Player.IsMe(), isMate = Squad != "" && Room.MyPlayer().PlayerIds()?.SquadId == Squad;
        nameLabel.Node.Active = isMe || isMate || GameManager.GetInstance().IsGoForGold || Room.MyPlayer().IsSpectator();
        nameLabel.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(Player.Avatar()?.DisplayName ?? "", kNameLength));
        if (mArrow != null) mArrow.Active = isMe;
        mHalo?.Node.Active = isMe;
        mRing.Active = Squad != "";
        sprRingColor.Color = GameManager.GetSquardColor(Squad);
        sprArrowColor?.Color = sprRingColor.Color;
    }

    public void HideName()
    {
        nameLabel.Text = "";
        mRing.Active = false;
        mHalo?.Node.Active = false;
        if (mArrow != null) mArrow.Active = false;
    }

    public void SetSortOrder(int order)
    {
        mSortOrder = order;
        if (Player.IsMe() && Player.IsEleminated()) HumanAnim.SortBelow = kSameSpot;
        else if (Player.IsMe()) order += kInFront;
        HumanAnim.SortOrder = order;
        // On open ground a mate's name gives way to whoever stands before him.
        (nameLabel.SortLayer, nameLabel.SortOrder) = order > 0 ? ("Top", order + 1) : (HumanAnim.SortLayer, order);
        // What he stands on is drawn over the ground, or over things that lie on it.
        (sprRingColor.SortLayer, sprRingColor.SortOrder) = order > 0 ? (HumanAnim.SortLayer, order - 1) : ("Marks", 1);
        if (mHalo != null) (mHalo.SortLayer, mHalo.SortOrder) = (sprRingColor.SortLayer, sprRingColor.SortOrder - 1);
    }

    public void DPGSetPlayerIndicatorColor(bool animate, bool resetColor)
    {
        if (mArrow != null)
        {
            Tween.StopAll(mArrow);
            mIsArrowDancing = animate;
            mArrow.Position = mArrow.Position with { Y = GetPlayerHeight() + kArrowGap };
            if (animate) mArrow.MoveTo(null, mArrow.Position.Y + kArrowRise, kArrowTime).Loop(-1, LoopKind.Back);
        }
        if (sprArrowColor != null) sprArrowColor.Color = resetColor ? GameManager.GetSquardColor(Squad) : new Color(1, 0, 0);
    }

    /// <summary>Heroes wear hats of every size.</summary>
    void FollowHeight()
    {
        if (mArrow is { Active: true } && !mIsArrowDancing) mArrow.MoveTo(null, GetPlayerHeight() + kArrowGap, kMeasures);
    }
}
