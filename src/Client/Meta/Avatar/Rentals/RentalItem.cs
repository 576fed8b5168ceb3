using System.Text.Json.Serialization;

namespace Client;

/// <summary>How an item can be rented, and how often that was done on this computer.</summary>
public sealed class RentalItem : IRental
{
    /// <summary>Id of the item, which is the key of this entry in the config file.</summary>
    [JsonIgnore] public string itemId { get; set; } = "";
    [JsonPropertyName("opn")] public RentalOption[]? rentalOptions { get; set; }

    [JsonIgnore] public string Id => itemId;
    [JsonIgnore] public bool CanRent => rentalOptions is { Length: > 0 };
    [JsonIgnore] public RentalOption[]? RentalOptions => rentalOptions;
    [JsonIgnore]
    public int NumTimesRented
    {
        get => LocalStorage.Instance.GetInt(numRentsKey);
        private set => LocalStorage.Instance.SetInt(numRentsKey, value);
    }

    string numRentsKey => itemId + "_rent";

    public IEnumerable<RentalOption> GetRentalOptions(RentalType type) => (rentalOptions ?? []).Where(option => option.Type == type);

    public bool IsRentalAllowedForType(RentalType type)
    {
        if (GetRentalOptions(type).FirstOrDefault() is not { } option) return false;
        bool isUnlimited = option.MaxAllowed <= 0;
        return isUnlimited || NumTimesRented < option.MaxAllowed;
    }

    public void UpdateNumTimesRented() => NumTimesRented++;
}
