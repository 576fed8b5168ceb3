namespace Client;

/// <summary>Base class for arrows that circle around the local player. Each belongs to a player and points at a place.</summary>
public abstract class EdgeArrows<TArrow> : Component where TArrow : Component
{
    protected readonly Dictionary<string, TArrow> dicArrow = [];
    protected readonly Dictionary<string, Vector2> dicTargetPos = [];
    /// <summary>True if the arrows were removed because the local player had no lives left.</summary>
    protected bool isMyDead;

    public virtual void DeleteAllArrrow()
    {
        foreach (var arrow in dicArrow.Values) arrow.Node.Destroy();
        dicArrow.Clear();
        dicTargetPos.Clear();
    }

    protected override void OnLateFrame()
    {
        // IsAlive only tells that the character still exists. The player's lives are checked below.
        if (dicArrow.Count == 0 || PWGameManager.Instance?.mainPlayer is not { } player || !player.IsAlive()) return;
        UpdateArrowDirection(player.Node.WorldPosition);
        isMyDead = GameManager.GetInstance().GameData.State.MyPlayer().GetNumberOfLives() < 1;
        if (isMyDead) DeleteAllArrrow();
    }

    protected abstract void UpdateArrowDirection(Vector2 me);

    /// <summary>Removes a player's arrow and lets it fade out. Returns null if there is none.</summary>
    protected TArrow? FadeAway(string playerId, float seconds)
    {
        dicTargetPos.Remove(playerId);
        if (!dicArrow.Remove(playerId, out var arrow)) return null;
        foreach (var part in arrow.Node.GetAllBelow<Graphic>(includeInactive: true)) part.FadeTo(0, seconds);
        arrow.Node.Destroy(seconds);
        return arrow;
    }
}
