/*
 * Answers questions about pets by joining the catalogue in configData with the player's own data
 * in Record, and sends renames, sales and hatchings to VLSDKManager, which answer through
 * callbacks. A sale runs from SellPet to OnSold. A hatching runs through Hatch, once or twice, and
 * ends in Answer, with FindHatched in between if a call has failed. Both paths log the conversion
 * and inform DataTracker before they call the caller back. The state kept here between calls is
 * the order numbers of unanswered sales, the last random index and the tracker.
 */
using System.Globalization;
using Api;
using Protocol.Rooms;
using Tarsel.Analytics;
using ErrorCode = Api.ErrorCode;

namespace Client;

/// <summary>Knows all pets of the catalogue and those of the player. Changes are made by the server.</summary>
public sealed class PetManager(PetConfigData configData) : IPetManager
{
    /// <summary>
    /// Key of the pet in the dictionary of equipped items, as GetCurrentEquippedPet reads it.
    /// </summary>
    const string slotName = "pet";

    /// <summary>For each power, the key by which pets list it, and how to read its strength.</summary>
    static readonly Dictionary<PetPowerType, (string Key, Func<PowerInfo, float> Value)> sPowers = new()
    {
        [PetPowerType.PumbleVision] = ("pmblv", power => power.PumbleVision),
        [PetPowerType.DevilVision] = ("dvlv", power => power.DevilVision),
        [PetPowerType.PumbleSpeed] = ("pmblsp", power => power.PumbleSpeed),
        [PetPowerType.DevilSpeed] = ("dvsp", power => power.DevilSpeed),
        [PetPowerType.PumbleSpeedTime] = ("pmblspt", power => power.PumbleSpeedTime),
        [PetPowerType.PumbleSpeedCoolDownTime] = ("pmblspct", power => power.PumbleSpeedCoolDownTime),
        [PetPowerType.DevilSpeedTime] = ("dvspt", power => power.DevilSpeedTime),
        [PetPowerType.DevilSpeedCoolDownTime] = ("dvspct", power => power.DevilSpeedCoolDownTime),
        [PetPowerType.Shield] = ("st", power => power.PumbleShieldTime),
        [PetPowerType.DevilKill] = ("dkt", power => power.DevilQuickKillTime),
        [PetPowerType.ShieldCoolDown] = ("sct", power => power.PumbleShieldCoolDown),
        [PetPowerType.DevilKillCoolDown] = ("dkct", power => power.DevilQuickKillCoolDown),
        [PetPowerType.AutoTaskCount] = ("at", power => power.AutoTaskCount),
        [PetPowerType.AutoTaskTime] = ("att", power => power.AutoTaskTime),
    };

    /// <summary>
    /// Order numbers by pet id. SellPet takes one before its first request, and ForgetIfAnswered
    /// gets the status of the final response.
    /// </summary>
    readonly UnansweredOrders mUnansweredSales = new();

    /// <summary>Index that <see cref="GetRandomPet"/> has drawn last, so that the next one differs; -1 before the first time.</summary>
    int currentIndex = -1;

    public PetDataTracker DataTracker { get; } = new();

    /// <summary>
    /// Looked up at each use, so that data replaced by a response is seen at once. It can be null,
    /// so each reader needs an answer for that case.
    /// </summary>
    static VLPlayerGame? Record => VLSDKManager.CurrentPlayerGame;

    public PetData? GetPet(string? petId) => configData.GetPet(petId);
    public PodData? GetPodData(string? podId) => configData.GetPod(podId);
    public List<PetData> GetAllPets() => configData.GetSupportedPets();
    public List<PodData> GetAllPods() => configData.GetSupportedPods();
    public List<PodData> GetPodsForExchange(PetData petData) => configData.GetPodsForExchange(petData);
    public Dictionary<string, PowerInfo>? GetPowerInfo(PetData? petData) => configData.GetPowerInfo(petData);
    public Dictionary<string, PowerInfo>? GetPowerInfo(string rarity) => configData.GetPowerInfo(rarity);
    public PetSetting GetPetSetting() => configData.GetPetSetting();

    /// <summary>
    /// Without a record this compares null with 0, which is false, so no pet counts as owned.
    /// </summary>
    public bool IsPetOwned(string itemId) => Record?.GetWalletValue(itemId) > 0;
    /// <summary>
    /// Searches the values of all slots, not just the pet's. Comparing with true turns a missing
    /// record into false.
    /// </summary>
    public bool IsPetEquipped(string itemId) => Record?.GetEquippedAsObjectDictionary().ContainsValue(itemId) == true;

    /// <summary>
    /// Uses the stored custom info if there is one that can be parsed, otherwise the pet's name in
    /// the catalogue. Null means that the catalogue doesn't know the id.
    /// </summary>
    public CustomPetInfo? GetPlayerPetInfo(string itemId)
    {
        if (GetPet(itemId) is not { } pet) return null;
        CustomPetInfo? given = Record?.GetCustomInfo(itemId) is string text ? CustomPetInfo.Parse(text) : null;
        return given ?? new CustomPetInfo(pet.Name);
    }

    /// <summary>
    /// A known pet that the player doesn't have gives details with quantity 0, so a result that
    /// isn't null doesn't prove ownership.
    /// </summary>
    public PlayerPetDetails? GetPlayerPetDetails(string itemId) =>
        GetPet(itemId) == null ? null : new PlayerPetDetails(itemId, GetPlayerPetInfo(itemId), Record?.GetWalletValue(itemId) ?? 0);

    public List<PetData> GetAllPetsBasedOnSpeices(PetType type) => GetAllPets().FindAll(pet => type == PetType.None || pet.SpeciesType == type);

    /// <summary>
    /// An empty rarity lets every owned pet through. The ordinal order of breeds doesn't depend on
    /// the device's language, and pets of the same breed keep the order of the catalogue.
    /// </summary>
    public List<PetData> GetAllOwnedPets(string rarity) =>
        [.. GetAllPets().Where(pet => IsPetOwned(pet.Id) && (rarity == "" || pet.Rarity == rarity)).OrderBy(pet => pet.Breed, StringComparer.Ordinal)];

    /// <summary>
    /// The slot's value is an object, so anything but a string is treated like an empty slot and
    /// looked up as null.
    /// </summary>
    public PetData? GetCurrentEquippedPet() => GetPet(Record?.GetEquippedAsObjectDictionary().GetValueOrDefault(slotName) as string);

    public PetData? GetRandomPet(PetType type)
    {
        // Here PetType.All stands for any species. In GetAllPetsBasedOnSpeices, PetType.None does.
        var pets = GetAllPets().FindAll(pet => type == PetType.All || pet.SpeciesType == type);
        // With no pet the result is null, and with one it is that pet again. The last index stays
        // as it was.
        if (pets.Count < 2) return pets.FirstOrDefault();
        // With three pets and a last index of 1, the draw is between 0 and 2. At -1, or at an
        // index past the end of this filtered list, all pets can be drawn.
        var others = Enumerable.Range(0, pets.Count).Where(i => i != currentIndex).ToList();
        currentIndex = others[App.Random.Next(others.Count)];
        return pets[currentIndex];
    }

    /// <summary>
    /// Returns 0 whenever the power doesn't count: no pet, a mode or power that the pet doesn't
    /// list, or no strengths for that mode. Callers can therefore treat 0 as "doesn't have it".
    /// </summary>
    public float GetPetPowerUpBasedOnType(PetPowerType type, PetData? petData, GameMode gameMode)
    {
        if (petData == null || !petData.GameModePowerIndex.Contains((int)gameMode)) return 0;
        if (!sPowers.TryGetValue(type, out var power) || !petData.PetPowerKeys.Contains(power.Key)) return 0;
        // Strengths are stored under the mode's number as text, so the mode with value 2 is found
        // under "2".
        string mode = ((int)gameMode).ToString(CultureInfo.InvariantCulture);
        var strengths = GetPowerInfo(petData)?.GetValueOrDefault(mode);
        return strengths == null ? 0 : power.Value(strengths);
    }

    /// <summary>
    /// Speed is tested first, so a pet that lists both speed and shield gives Speed to either side.
    /// The mode isn't considered here, unlike in GetPetPowerUpBasedOnType.
    /// </summary>
    public ActivePetPower GetActivePowerType(PetData? petData, bool isDevil)
    {
        if (petData == null) return ActivePetPower.None;
        if (petData.PetPowerKeys.Contains(sPowers[PetPowerType.PumbleSpeed].Key)) return ActivePetPower.Speed;
        if (!petData.PetPowerKeys.Contains(sPowers[PetPowerType.Shield].Key)) return ActivePetPower.None;
        // The pets that shield pumbles also let devils kill without a cooldown.
        return isDevil ? ActivePetPower.Kill : ActivePetPower.Shield;
    }

    /// <summary>
    /// Sends only the name from petInfo, as JSON under the pet's id. Without a record nothing is
    /// sent, and the callback gets a failure before this method returns.
    /// </summary>
    public void SetCustomPetInfo(string petId, CustomPetInfo petInfo, Action<VLAPIResponse<VLPlayerGame>> callback)
    {
        if (Record == null) callback(Failure<VLPlayerGame>());
        else VLSDKManager.Instance.UpdatePlayerGameCustomInfo(VLSDKManager.PlayerId, VLConstants.ClientGameId,
            new Dictionary<string, string> { [petId] = CustomPetInfo.ToJsonString(petInfo.name) }, callback);
    }

    /// <summary>Hatches a pod. If it is still an unclaimed level reward, the first request to the backend claims it and a second one hatches it.</summary>
    public void HatchPetPod(PodData pod, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback) => Hatch(pod, isSecond: false, callback);

    /// <summary>
    /// Sends at most two requests and calls back once. The second response goes to OnAnswered
    /// whatever its status is. The callback gets two nulls if the sale failed, and null for the
    /// pods if it brought none that the catalogue knows.
    /// </summary>
    public void SellPet(string petId, int quantity, Action<SoldItem?, List<PodRewardInfo>?> callback)
    {
        // Taken once, before the first request, so that both requests carry the same number. With
        // a new number, the repetition would be a second sale.
        string order = mUnansweredSales.NumberFor(petId);
        VLSDKManager.Instance.SellItem(petId, quantity, order, response =>
        {
            if (UnansweredOrders.IsAnswer(response.Status)) OnAnswered(response);
            // The order can be sent again, since the server executes it only once.
            else VLSDKManager.Instance.SellItem(petId, quantity, order, OnAnswered);
        });

        void OnAnswered(VLAPIResponse<SellItemResponse> response)
        {
            // Done before the callback runs, because the callback may start another sale of the
            // same pet.
            mUnansweredSales.ForgetIfAnswered(petId, response.Status);
            OnSold(petId, response, callback);
        }
    }

    void OnSold(string petId, VLAPIResponse<SellItemResponse> response, Action<SoldItem?, List<PodRewardInfo>?> callback)
    {
        if (!response.IsSuccess || response.Response.soldItem is not { } sold)
        {
            callback(null, null);
            return;
        }
        List<PodRewardInfo> pods = [];
        // Missing rewards count as none, and rewards that aren't known pods are left out.
        foreach (var reward in response.Response.rewards ?? [])
            if (GetPodData(reward.ItemId) is { } pod) pods.Add(new(pod, reward.Quantity, sold));
        // Each kind of pod is logged as a conversion of its own, but the sale is counted once. Six
        // pets sold for two kinds of pods give two log entries with 6 pets each and one call of
        // OnPetSold with 6. If the pet is unknown, only the caller is informed.
        if (GetPet(petId) is { } pet)
        {
            foreach (var reward in pods) LogConversionTransaction(reward.podData, pet, sold.Quantity, reward.quantity, isSell: true);
            DataTracker.OnPetSold(pet, sold.Quantity);
        }
        callback(sold, pods.Count > 0 ? pods : null);
    }

    /// <summary>
    /// Claims the pod and looks for pets among the rewards. The flag isSecond limits this to one
    /// repetition, so a pod that keeps returning itself can't loop.
    /// </summary>
    void Hatch(PodData pod, bool isSecond, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback)
    {
        // A copy, since FindHatched compares it with the wallet as it is after the call. The
        // second request takes a new one.
        var before = new Dictionary<string, int>(Record?.Wallet ?? []);
        VLSDKManager.Instance.ClaimItem(pod.Id, ClaimType.Progression, response =>
        {
            if (!response.IsSuccess)
            {
                FindHatched(pod, before, callback);
                return;
            }
            var rewards = (response.Response ?? []).ToList();
            var hatched = rewards.Where(reward => GetPet(reward.ItemId) != null)
                .Select(reward => new PlayerPetDetails(reward.ItemId, data: null, reward.Quantity)).ToList();
            // If the first response holds just the pod, the pod was only claimed and is sent
            // again. If the second one does too, hatched is empty and Answer reports a failure.
            bool isOnlyClaimed = hatched.Count == 0 && rewards.Exists(reward => reward.ItemId == pod.Id);
            if (isOnlyClaimed && !isSecond) Hatch(pod, isSecond: true, callback);
            else Answer(pod, hatched, callback);
        });
    }

    /// <summary>Checks the player's data after a failed call: if only the response was lost, the pod is gone and the new pet is there.</summary>
    void FindHatched(PodData pod, Dictionary<string, int> before, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback) =>
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId, response =>
        {
            // The call has also updated Record.
            bool isGone = response.IsSuccess && Record?.GetWalletValue(pod.Id) < before.GetValueOrDefault(pod.Id);
            // If the pods went from 2 to 1 and one pet from 0 to 1, that pet is the hatched one.
            // Record can't be null here, since a comparison with null would have made isGone
            // false.
            var newPets = isGone ? GetAllPets().FindAll(pet => Record!.GetWalletValue(pet.Id) > before.GetValueOrDefault(pet.Id)) : [];
            Answer(pod, newPets.ConvertAll(pet => new PlayerPetDetails(pet.Id, data: null, quantity: 1)), callback);
        });

    /// <summary>Reports the hatched pets to the caller, the missions and the analytics. If there are none, the caller receives a failure.</summary>
    void Answer(PodData pod, List<PlayerPetDetails> hatched, Action<VLAPIResponse<IEnumerable<PlayerPetDetails>>> callback)
    {
        // The lookup relies on ids from the catalogue: Hatch keeps only those that GetPet finds,
        // and FindHatched takes them from GetAllPets.
        foreach (var pet in hatched.Select(details => GetPet(details.id)!))
        {
            LogConversionTransaction(pod, pet, inputQty: 1, outputQty: 1, isSell: false);
            DataTracker.OnPodHatched(pod, pet);
        }
        callback(hatched.Count > 0 ? new(ErrorCode.Success, message: "", hatched) : Failure<IEnumerable<PlayerPetDetails>>());
    }

    /// <summary>
    /// Selling turns pets into pods, and hatching does the reverse, so the two sides swap. Five
    /// pets sold for one pod are logged as 5 pets spent and 1 pod received, with the rarity of the
    /// pod.
    /// </summary>
    static void LogConversionTransaction(PodData pod, PetData pet, int inputQty, int outputQty, bool isSell)
    {
        string podType = pod.PodElement?.Type ?? "";
        string petType = pet.PetItemElement?.Type ?? "";
        if (isSell) LogConversion(spent: new(pet.Name, petType, inputQty), received: new(pod.Name, podType, outputQty), pod.Rarity);
        else LogConversion(spent: new(pod.Name, podType, inputQty), received: new(pet.Name, petType, outputQty), pet.Rarity);
    }

    /// <param name="rarity">Rarity of the received item; empty if it has none.</param>
    static void LogConversion(TransactionItem spent, TransactionItem received, string rarity) =>
        GameAnalyticsEventTracker.Instance.LogTransaction(new TransactionArgs
        {
            transactionName = "Conversion",
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = [spent],
            RecvdProds = [received],
            parameters = rarity == "" ? null : new() { ["itemRarity"] = rarity },
        });

    /// <summary>
    /// A failed response without data, for cases where no server response can be passed on: no
    /// record, or no hatched pet found.
    /// </summary>
    static VLAPIResponse<T> Failure<T>() => new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
}
