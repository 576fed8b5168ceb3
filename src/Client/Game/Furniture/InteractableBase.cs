using Protocol.Rooms;

namespace Client;

public delegate void OnInteractableItemDel(InteractableBase item);

/// <summary>Furniture that opens a screen. It is highlighted while the player stands at it and can use it.</summary>
public sealed class InteractableBase : Component
{
    const string kShop = "lobbyshop", kInventory = "inventory", kMissions = "missions";
    const string kWidth = "_OutlineWidth", kColor = "_OutlineColor";
    const float kPunchTime = 0.2f, kScaleTime = 0.1f, kImageSize = 256;

    [Field] string m_deepLink = "";
    [Field] Image m_itemRenderer = null!;

    /// <summary>Width of the outline, as a share of the image's size.</summary>
    [Field] float m_highlightThickness = 0.033f;
    [Field] Color m_highlightColor = new(0, 1, 0);

    /// <summary>True for furniture that is highlighted only for the host, and that opens nothing.</summary>
    [Field] bool requiresHost;
    [Field] float m_animStrength = 0.55f;
    [Field] float m_scaleFactorAtEnd = 1.1f;

    readonly Material outlineMat = new("Outline");
    Vector2 mScale;
    bool mIsNear;

    public string Deeplink => m_deepLink;
    public bool RequiresHost => requiresHost;
    public bool CanUse { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while a season is running. Without a season, there are no missions.</summary>
    static bool HasMissions => Game.BattlePassManager.Current is { HasEnded: false };

    protected override void OnCreated() => mScale = m_itemRenderer.Node.Scale;

    protected override void OnTriggerEnter(Collider other)
    {
        if (IsMe(other)) mIsNear = true;
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (IsMe(other)) mIsNear = false;
    }

    /// <summary>Updates the highlight. Furniture may become usable while the player stands at it, for example during the lobby's tutorial.</summary>
    protected override void OnFrame()
    {
        bool canUse = mIsNear && CanClickOnItem() && IsItemInteractable(Game.currentSelectableLobbyItem);
        if (canUse == CanUse) return;
        CanUse = canUse;
        ShowHighlight(canUse);
        if (canUse) DecoratedLobby.OnInteractableItemEnter?.Invoke(this);
        else DecoratedLobby.OnInteractableItemExit?.Invoke(this);
    }

    /// <param name="id">The only item that can be used at the moment; empty for all.</param>
    public bool IsItemInteractable(string id)
    {
        if (requiresHost && !Game.GameData.IsHost()) return false;
        if (LeadsTo(kMissions) && !HasMissions) return false;
        if (id.Length > 0) return LeadsTo(id); // set by the tutorial, which only hosts see
        return !LeadsTo(kShop) || Game.GameData.IsHost();
    }

    public bool Covers(Vector2 place) => m_itemRenderer.Bounds.Contains(place);

    public void OnTapped()
    {
        if (CanClickOnItem()) Interact();
    }

    /// <summary>
    /// Whether players can use the furniture. It is disabled in the last seconds before a match, when STARTING_MATCH is no longer the next status but the
    /// current one.
    /// </summary>
    public static bool CanClickOnItem() => Game.GameData.Game is { NextStatus: null or GameStatus.STARTING_MATCH };

    public void Interact()
    {
        bool opensNothing = requiresHost;
        if (!CanUse || opensNothing) return;
        if (LeadsTo(kInventory)) QZPopUpManager.Instance?.ShowInventory();
        else if (LeadsTo(kShop)) CustomLobbyShopScript.Open();
        else if (LeadsTo(kMissions)) PumblePassBtn.Enter(missions: true);
    }

    public void ShowHighlight(bool value)
    {
        outlineMat.Set(kWidth, m_highlightThickness * kImageSize);
        outlineMat.Set(kColor, m_highlightColor);
        m_itemRenderer.Material = value ? outlineMat : null;
        Tween.StopAll(m_itemRenderer.Node);
        if (value) ScaleUpAnmation();
        else ScaleDownAnimation();
    }

    void ScaleUpAnmation() => m_itemRenderer.Node.Punch(mScale * m_animStrength, kPunchTime).OnEnd(() => ScaleTo(m_scaleFactorAtEnd));
    void ScaleDownAnimation() => ScaleTo(1);
    void ScaleTo(float factor) => m_itemRenderer.Node.ScaleTo(mScale.X * factor, mScale.Y * factor, kScaleTime);

    bool LeadsTo(string place) => m_deepLink.Contains(place, StringComparison.Ordinal);

    static bool IsMe(Collider other) => other.Node.Get<AcsLobbyPlayerController>() is { mainPlayer: true };
}
