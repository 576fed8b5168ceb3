/*
 * Puts a chosen emote into a slot of the wheel. Open queues the screen with the emote, the sprites
 * now in the slots and a callback, which OnPush passes to InitializeUI. A tapped slot raises
 * OnEmoteSelection; OnSlotSelection stores its index and raises OnEmoteSelectionChange, on which
 * the slots redraw themselves. The replace button equips the emote in the stored slot, and the
 * answer closes the screen and reaches the callback.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Lets the player choose the slot of the emote wheel for an emote.</summary>
public sealed class EmoteShopReplacementScreen : PopUp
{
    /// <summary>Number of slots on the emote wheel.</summary>
    const int kSlotCount = 5;

    [Field] Button replaceBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Image mySelectedEmote = null!;
    [Field] List<EmoteSlotScript> currentEmoteSlots = [];

    string replacingEmoteId = "";
    int replacingSlot;
    Action<bool>? OnEmoteEquipped;

    static IEmoteManager Emotes => GameManager.GetInstance().PlayerEmoteManager!;

    /// <param name="equipped">Called with whether the emote could be equipped. Not called if the player closes the screen instead.</param>
    public static void Open(PartInfo emote, Action<bool> equipped) => UIManager.Instance.QueuePush(ScreenId.EmoteShopReplacementScreenId, new()
    {
        ["data"] = new ReplaceEmoteScreenData
        {
            Id = emote.Id,
            EmoteSprite = IconManager.Instance.GetIconSprite(emote.IconPath),
            AllEmoteSprites = [.. Enumerable.Range(0, kSlotCount).Select(SpriteInSlot)],
            OnEmoteEquipped = equipped,
        },
    });

    /// <summary>Icon of the emote in a slot; null if the slot is free.</summary>
    static Sprite? SpriteInSlot(int slot)
    {
        if (Emotes.GetEmoteInSlot(slot) is not { } emoteId) return null;
        return IconManager.Instance.GetIconSprite(Emotes.GetEmoteStoreDetail(emoteId)?.Data.Image ?? "");
    }

    public override void OnSetup()
    {
        closeBtn.Tapped += Close;
        replaceBtn.Tapped += ReplaceButtonOnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data.Get<ReplaceEmoteScreenData>("data") ?? new());
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => GameActionManager.EmoteUIAction.OnEmoteSelection += OnSlotSelection;
    protected override void OnDisabled() => GameActionManager.EmoteUIAction.OnEmoteSelection -= OnSlotSelection;

    void InitializeUI(ReplaceEmoteScreenData data)
    {
        replacingEmoteId = data.Id;
        OnEmoteEquipped = data.OnEmoteEquipped;
        if (data.EmoteSprite != null) mySelectedEmote.Sprite = data.EmoteSprite;
        // Slots beyond the end of the sprite list get null and are shown as free.
        for (int i = 0; i < currentEmoteSlots.Count; i++) currentEmoteSlots[i].Show(i, data.AllEmoteSprites.ElementAtOrDefault(i));
        replaceBtn.Interactable = true;
        // Has to follow the loop above, because each slot compares the selected index with the one
        // that Show gave it. It also replaces the selection left from an earlier push.
        OnSlotSelection(index: 0);
    }

    void OnSlotSelection(int index)
    {
        replacingSlot = index;
        GameActionManager.EmoteUIAction.OnEmoteSelectionChange?.Invoke(index);
    }

    void ReplaceButtonOnTap()
    {
        // Keeps a second tap from sending another request while the first is pending. InitializeUI
        // enables the button again at the next push.
        replaceBtn.Interactable = false;
        QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
        // The old emote flies off at once, before it is known whether the change succeeds.
        currentEmoteSlots[replacingSlot].Yank();
        Emotes.EquipEmote(replacingEmoteId, replacingSlot, isSuccess =>
        {
            if (isSuccess) QZ_SoundManager.Instance.PlayAudioClip("Click_Equip");
            // The answer can come after the screen is gone, so only a living screen is closed, but
            // the callback gets the result in both cases.
            if (this.IsAlive()) Close();
            Safely.Call(OnEmoteEquipped, isSuccess);
        });
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
