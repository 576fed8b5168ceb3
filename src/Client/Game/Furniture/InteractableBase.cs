using Protocol.Rooms;

namespace Client;

public delegate void OnInteractableItemDel(InteractableBase item);

/// <summary>A piece of furniture that leads to a screen; it lights up while I stand before it and a tap would do that.</summary>
public sealed class InteractableBase : Component
{
    const string kShop = "lobbyshop", kInventory = "inventory", kMissions = "missions";
    const string kWidth = "_OutlineWidth", kColor = "_OutlineColor";
    const float kPunchTime = 0.2f, kScaleTime = 0.1f, kPictureSize = 256;

    [Field] string m_deepLink = "";
    [Field] Image m_itemRenderer = null!;
    [Field] float m_highlightThickness = 0.033f;
    [Field] Color m_highlightColor = new(0, 1, 0);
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

    /// <summary>Missions belong to a running season.</summary>
    static bool HasMissions => Game.BattlePassManager.Current is { HasEnded: false };

    protected override void OnCreated() => mScale = m_itemRenderer.Node.Scale;

    protected override void OnTriggerEnter(Collider other) => mIsNear |= IsMe(other);

    protected override void OnTriggerLeave(Collider other) => mIsNear &= !IsMe(other);

    /// <summary>Whoever stands there already also sees it light up when the coach has gone, a countdown is called off or the room becomes his.</summary>
    protected override void OnFrame()
    {
        bool canUse = mIsNear && CanClickOnItem() && IsItemInteractable(Game.currentSelectableLobbyItem);
        if (canUse == CanUse) return;
        ShowHighlight(CanUse = canUse);
        (canUse ? DecoratedLobby.OnInteractableItemEnter : DecoratedLobby.OnInteractableItemExit)?.Invoke(this);
    }

    /// <param name="id">The one thing that may be used now; empty for all.</param>
    public bool IsItemInteractable(string id)
    {
        if ((requiresHost && !Game.GameData.IsHost()) || (Leads(kMissions) && !HasMissions)) return false;
        return id.Length > 0 ? Leads(id) : !Leads(kShop) || Game.GameData.IsHost();
    }

    public bool Covers(Vector2 place) => m_itemRenderer.Bounds.Contains(place);

    public void OnTapped()
    {
        if (CanClickOnItem()) Interact();
    }

    /// <summary>As long as the buttons beside the room lead there, too: not in the last seconds before a match.</summary>
    public static bool CanClickOnItem() => Game.GameData.Game is { NextStatus: null or GameStatus.STARTING_MATCH };

    public void Interact()
    {
        if (!CanUse || requiresHost) return;
        if (Leads(kInventory)) QZPopUpManager.Instance?.ShowInventory();
        else if (Leads(kShop)) CustomLobbyShopScript.Open();
        else if (Leads(kMissions)) PumblePassBtn.Enter(missions: true);
    }

    public void ShowHighlight(bool value)
    {
        outlineMat.Set(kWidth, m_highlightThickness * kPictureSize);
        outlineMat.Set(kColor, m_highlightColor);
        m_itemRenderer.Material = value ? outlineMat : null;
        Tween.StopAll(m_itemRenderer.Node);
        if (value) ScaleUpAnmation();
        else ScaleDownAnimation();
    }

    void ScaleUpAnmation() => m_itemRenderer.Node.Punch(mScale * m_animStrength, kPunchTime).OnEnd(() => ScaleTo(m_scaleFactorAtEnd));
    void ScaleDownAnimation() => ScaleTo(1);
    void ScaleTo(float factor) => m_itemRenderer.Node.ScaleTo(mScale.X * factor, mScale.Y * factor, kScaleTime);

    bool Leads(string place) => m_deepLink.Contains(place, StringComparison.Ordinal);

    static bool IsMe(Collider other) => other.Node.Get<AcsLobbyPlayerController>() is { mainPlayer: true };
}
