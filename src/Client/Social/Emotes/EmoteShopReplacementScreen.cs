using QZ_MiniTasks;

namespace Client;

/// <summary>Lets the player choose the slot of the emote wheel for an emote.</summary>
public sealed class EmoteShopReplacementScreen : PopUp
{
    [Field] Button replaceBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Image mySelectedEmote = null!;
    [Field] List<EmoteSlotScript> currentEmoteSlots = [];

    string replacingEmoteId = "";
    int replacingSlot;
    Action<bool>? OnEmoteEquipped;

    static IEmoteManager Emotes => GameManager.GetInstance().PlayerEmoteManager!;

    /// <param name="equipped">Called with true if the emote is equipped, and with false if that has failed. Not called if the player chooses no slot.</param>
    public static void Open(PartInfo emote, Action<bool> equipped) => UIManager.Instance.QueuePush(ScreenId.EmoteShopReplacementScreenId, new()
    {
        ["data"] = new ReplaceEmoteScreenData
        {
            Id = emote.Id,
            EmoteSprite = IconManager.Instance.GetIconSprite(emote.IconPath),
            AllEmoteSprites = [.. SpritesBySlot()],
            OnEmoteEquipped = equipped,
        },
    });

    /// <summary>Icons of the equipped emotes by slot, with null for a free slot.</summary>
    static IEnumerable<Sprite?> SpritesBySlot()
    {
        // The dictionary's keys are names of slots, not numbers. So its ids are dealt out, in their order, to the slots that are in use.
        var idsInSlotOrder = new Queue<string>(Emotes.GetEquippedEmotes().Values);
        for (int slot = 0; idsInSlotOrder.Count > 0; slot++)
        {
            if (Emotes.IsEmoteSlotUsed(slot)) yield return IconOf(idsInSlotOrder.Dequeue());
            else yield return null;
        }
    }

    static Sprite? IconOf(string emoteId) => IconManager.Instance.GetIconSprite(Emotes.GetEmoteStoreDetail(emoteId)?.Data.Image ?? "");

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
        for (int i = 0; i < currentEmoteSlots.Count; i++) currentEmoteSlots[i].Show(i, data.AllEmoteSprites.ElementAtOrDefault(i));
        replaceBtn.Interactable = true;
        OnSlotSelection(index: 0);
    }

    void OnSlotSelection(int index)
    {
        replacingSlot = index;
        GameActionManager.EmoteUIAction.OnEmoteSelectionChange?.Invoke(index);
    }

    void ReplaceButtonOnTap()
    {
        replaceBtn.Interactable = false;
        QZ_SoundManager.Instance.PlayAudioClip("Hint_Slide");
        currentEmoteSlots[replacingSlot].Yank();
        Emotes.EquipEmote(replacingEmoteId, replacingSlot, isSuccess =>
        {
            if (isSuccess) QZ_SoundManager.Instance.PlayAudioClip("Click_Equip");
            if (this.IsAlive()) Close();
            Safely.Call(OnEmoteEquipped, isSuccess);
        });
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
