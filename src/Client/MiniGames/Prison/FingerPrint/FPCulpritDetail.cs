namespace JB_MiniTasks.FingerPrint;

/// <summary>The police record of a culprit.</summary>
public sealed class FPCulpritDetail
{
    public Sprite mIcon = null!;
    public string FirstName = "", LastName = "", Height = "", Weight = "", BloodType = "";
    [Term] public string Color = "", CrimeDesc = "";

    public string CulpritDesc =>
        string.Join('\n', FristLine, SecondLine, ThridLine, WeightDesc, ColorDesc, BloodTypeDesc + "\n", CrimeHdr, CrimeDescription);

    string FristLine => FormatTitle("PRISONER", " : ") + FormatValue(FirstName);
    string SecondLine => FormatValue(LastName);
    string ThridLine => FormatTitle("HEIGHT", " : ") + FormatValue(Height);
    string WeightDesc => $"{FormatTitle("WEIGHT", " :")} {FormatValue(Weight)}";
    string ColorDesc => $"{FormatTitle("FACE_COLOR", " :")} {FormatValue(" " + Texts.Find(Color))}";
    string BloodTypeDesc => FormatTitle("BLOOD_TYPE", " : ") + FormatValue(BloodType);
    static string CrimeHdr => FormatTitle("CRIME_HDR", " :");
    string CrimeDescription => FormatValue(Texts.Find(CrimeDesc));

    // Some lines have the space after the colon outside the title's colour. It looks the same, except that two spaces follow FACE_COLOR.
    static string FormatTitle(string term, string colon) => $"<color=#87c9f5>{Texts.Find(term)}{colon}</color>";
    static string FormatValue(string? value) => $"<color=#e1e4f5>{value}</color>";
}
