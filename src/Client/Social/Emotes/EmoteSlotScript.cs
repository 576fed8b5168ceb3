namespace Client;

/// <summary>One of the emotes that the player has on his wheel, waiting to see whether he must go.</summary>
public sealed class EmoteSlotScript : Component
{
    const float kChosen = 1.3f, kTime = 0.2f, kYank = 700;

    [Field] Button btn = null!;
    [Field] Image mFace = null!;
    [Field] Node selection = null!;
    [Field] Node glow = null!;

    public int Index { get; private set; }

    protected override void OnCreated() => btn.Tapped += SlotSelection;
    protected override void OnEnabled() => GameActionManager.EmoteUIAction.OnEmoteSelectionChange += OnSelectionChange;
    protected override void OnDisabled() => GameActionManager.EmoteUIAction.OnEmoteSelectionChange -= OnSelectionChange;

    /// <summary>Without a picture the place is free.</summary>
    public void Show(int index, Sprite? emote)
    {
        Index = index;
        mFace.Node.Active = emote != null;
        mFace.Sprite = emote;
    }

    void SlotSelection() => GameActionManager.EmoteUIAction.OnEmoteSelection?.Invoke(Index);

    void OnSelectionChange(int index)
    {
        bool isMine = index == Index;
        selection.Active = glow.Active = false;
        Tween.StopAll(Node);
        var grown = Node.ScaleTo(isMine ? kChosen : 1, isMine ? kChosen : 1, kTime);
        if (isMine) grown.OnEnd(() => selection.Active = glow.Active = true);
    }

    /// <summary>The hook takes him.</summary>
    public void Yank() => Node.MoveTo(null, Node.Position.Y + kYank, kTime).With(Ease.InQuad);
}
