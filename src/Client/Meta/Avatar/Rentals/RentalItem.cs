using System.Text.Json.Serialization;

namespace Client;

/// <summary>How a thing is rented, and how often that has happened on this computer.</summary>
public sealed class RentalItem : IRental
{
    /// <summary>The file has it as the key.</summary>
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

    public bool IsRentalAllowedForType(RentalType type) =>
        GetRentalOptions(type).FirstOrDefault() is { } option && (option.MaxAllowed <= 0 || NumTimesRented < option.MaxAllowed);

    public void UpdateNumTimesRented() => NumTimesRented++;
}
