using Protocol.Rooms;

namespace Client;

/// <summary>A player's look in Pool Party: figure, name, a ring in the colour of the squad, and the arrow over the local player.</summary>
public sealed class PlayerAvatarController : Component
{
    const float kArrowGap = 0.02f, kArrowRise = 0.16f, kArrowTime = 0.5f, kHeightCheckInterval = 0.3f;
    const int kMaxNameLength = 12;
    /// <summary>Added to the sort order of the local player's figure, so that no crowd hides it.</summary>
    const int kMySortOffset = 2;

    /// <summary>
    /// Distance, in units, by which the local player's figure is sorted further to the front after their elimination. It is no longer drawn over all other
    /// players then, since they must stay visible.
    /// </summary>
    const float kEliminatedSortShift = 0.5f;

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node? mArrow;
    [Field] Image? sprArrowColor;
    [Field] Node mRing = null!;
    [Field] Image sprRingColor = null!;
    /// <summary>A light around the local player's ring.</summary>
    [Field] Image? mHalo;

    bool mIsArrowDancing;
    int mSortOrder;

    public Actor? Player { get; private set; }
    public Node? Arrow => mArrow;
    public Box? NameBounds => nameLabel.Node.IsActive && nameLabel.Text != "" ? nameLabel.Bounds : null;

    /// <summary>Horizontal offset of the name from the feet. A name with an offset is drawn in front of the player who stands next to it.</summary>
    public float NameOffset
    {
        set
        {
            nameLabel.Node.Position = nameLabel.Node.Position with { X = value };
            // The neighbour may be the local player, whose figure has the order kMySortOffset.
            if (value != 0) nameLabel.SortOrder = kMySortOffset + 1;
        }
    }

    public Color ArrowColor => sprArrowColor?.Color ?? Color.White;

    static State? Room => GameManager.GetInstance().GameData.State;
    string Squad => Player.PlayerIds()?.SquadId ?? "";

    protected override void OnCreated() => Schedule(FollowHeight, after: kHeightCheckInterval, every: kHeightCheckInterval);

    /// <summary>Height from the feet to the top of the hat.</summary>
    public float GetPlayerHeight() => HumanAnim.Top * HumanAnim.Node.Scale.Y;

    public void Init(Actor player)
    {
        Player = player;
        DisplayName();
        // The local player's figure is drawn in front of the others.
        ApplySortOrder();
    }

    /// <summary>
    /// Shows name, ring and arrow. Names of other squads can be seen only in Coin Frenzy and by spectators: in a crowd they would cover faces.
    /// </summary>
    public void DisplayName()
    {
        if (Player.IsSpectator()) return;
        bool isMe = Player.IsMe(), isMate = Squad != "" && Room.MyPlayer().PlayerIds()?.SquadId == Squad;
        bool showsAllNames = GameManager.GetInstance().IsGoForGold || Room.MyPlayer().IsSpectator();
        nameLabel.Node.Active = isMe || isMate || showsAllNames;
        nameLabel.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(Player.Avatar()?.DisplayName ?? "", kMaxNameLength));
        if (mArrow != null) mArrow.Active = isMe;
        mHalo?.Node.Active = isMe;
        mRing.Active = Squad != "";
        sprRingColor.Color = GameManager.GetSquardColor(Squad);
        sprArrowColor?.Color = sprRingColor.Color;
    }

    /// <summary>Hides name, ring and arrow.</summary>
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
        ApplySortOrder();
    }

    /// <summary>Sorts figure, name and ring by <see cref="mSortOrder"/>, and by whether this is the local player.</summary>
    void ApplySortOrder()
    {
        int figureOrder = mSortOrder;
        if (Player.IsMe() && Player.IsEleminated()) HumanAnim.SortBelow = kEliminatedSortShift;
        else if (Player.IsMe()) figureOrder += kMySortOffset;
        HumanAnim.SortOrder = figureOrder;
        // In Coin Frenzy all figures are raised, elsewhere only that of the local player, until they are eliminated.
        bool isRaised = figureOrder > 0;
        if (isRaised)
        {
            // The name is drawn in front of all figures, and the ring right behind this one.
            nameLabel.SortLayer = "Top";
            nameLabel.SortOrder = figureOrder + 1;
            sprRingColor.SortLayer = HumanAnim.SortLayer;
            sprRingColor.SortOrder = figureOrder - 1;
        }
        else
        {
            // Players who stand in front of the figure also hide its name. The ring is drawn on the ground.
            nameLabel.SortLayer = HumanAnim.SortLayer;
            nameLabel.SortOrder = figureOrder;
            sprRingColor.SortLayer = "Marks";
            sprRingColor.SortOrder = 1;
        }
        if (mHalo != null)
        {
            mHalo.SortLayer = sprRingColor.SortLayer;
            mHalo.SortOrder = sprRingColor.SortOrder - 1;
        }
    }

    /// <summary>Lets the arrow over the local player bounce or stand still.</summary>
    /// <param name="resetColor">True to colour the arrow like the player's squad; false for red.</param>
    public void DPGSetPlayerIndicatorColor(bool animate, bool resetColor)
    {
        if (mArrow != null)
        {
            Tween.StopAll(mArrow);
            mIsArrowDancing = animate;
            mArrow.Position = mArrow.Position with { Y = GetPlayerHeight() + kArrowGap };
            if (animate) mArrow.MoveTo(x: null, mArrow.Position.Y + kArrowRise, kArrowTime).Loop(times: -1, LoopKind.Back);
        }
        if (sprArrowColor != null) sprArrowColor.Color = resetColor ? GameManager.GetSquardColor(Squad) : new Color(1, 0, 0);
    }

    /// <summary>Keeps the arrow above the hat, whose height depends on the hero.</summary>
    void FollowHeight()
    {
        if (mArrow is { Active: true } && !mIsArrowDancing) mArrow.MoveTo(x: null, GetPlayerHeight() + kArrowGap, kHeightCheckInterval);
    }
}
