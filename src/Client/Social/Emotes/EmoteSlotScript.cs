/*
 * Draws one slot and reports taps on it. A tap doesn't highlight the slot directly: it sends Index
 * through OnEmoteSelection, and the look changes when OnEmoteSelectionChange arrives. Enabled
 * slots all receive that event, so the chosen one grows while the others return to normal size.
 * Show has to set Index before either event is of use.
 */
namespace Client;

/// <summary>A slot of the emote wheel, as shown by <see cref="EmoteShopReplacementScreen"/>.</summary>
public sealed class EmoteSlotScript : Component
{
    const float kSelectedScale = 1.3f, kMoveTime = 0.2f, kYankHeight = 700;

    [Field] Button btn = null!;
    [Field] Image mFace = null!;
    [Field] Node selection = null!;
    [Field] Node glow = null!;

    public int Index { get; private set; }

    protected override void OnCreated() => btn.Tapped += SlotSelection;
    protected override void OnEnabled() => GameActionManager.EmoteUIAction.OnEmoteSelectionChange += OnSelectionChange;
    protected override void OnDisabled() => GameActionManager.EmoteUIAction.OnEmoteSelectionChange -= OnSelectionChange;

    /// <summary>Shows an emote, or null for a free slot.</summary>
    public void Show(int index, Sprite? emote)
    {
        Index = index;
        mFace.Node.Active = emote != null;
        mFace.Sprite = emote;
    }

    void SlotSelection() => GameActionManager.EmoteUIAction.OnEmoteSelection?.Invoke(Index);

    void OnSelectionChange(int index)
    {
        bool isSelected = index == Index;
        selection.Active = glow.Active = false;
        // Without this, a slot deselected within the 0.2 seconds of its growth could still finish
        // growing and switch its highlight on.
        Tween.StopAll(Node);
        float scale = isSelected ? kSelectedScale : 1;
        var grown = Node.ScaleTo(scale, scale, kMoveTime);
        if (isSelected) grown.OnEnd(() => selection.Active = glow.Active = true);
    }

    /// <summary>Pulls the replaced emote off the screen.</summary>
    public void Yank() => Node.MoveTo(x: null, Node.Position.Y + kYankHeight, kMoveTime).With(Ease.InQuad);
}
