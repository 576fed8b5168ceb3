using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Server;

/// <summary>The server's own certificate. It is created at the first start and kept, since clients remember it.</summary>
public static class ServerCertificate
{
    const string kFile = "certificate.pfx";

    /// <summary>The purpose "TLS server" in a certificate.</summary>
    const string kServerAuthentication = "1.3.6.1.5.5.7.3.1";

    /// <summary>How long before its creation the certificate is already valid. The clocks of players may be behind.</summary>
    static readonly TimeSpan sClockTolerance = TimeSpan.FromDays(1);

    /// <summary>Whether the folder contains a certificate. It does once a server has run there.</summary>
    public static bool IsIn(string dataFolder) => File.Exists(Path.Combine(dataFolder, kFile));

    /// <summary>Time at which the certificate was created, normally at the server's first start. Creates the certificate if there is none.</summary>
    public static DateTimeOffset MadeAt(string dataFolder)
    {
        using var certificate = LoadOrCreate(dataFolder);
        return certificate.NotBefore + sClockTolerance;
    }

    public static X509Certificate2 LoadOrCreate(string dataFolder)
    {
        var path = Path.Combine(dataFolder, kFile);
        if (!IsIn(dataFolder))
            Create(path);
        try
        {
            return X509CertificateLoader.LoadPkcs12FromFile(path, password: null);
        }
        catch (CryptographicException error)
        {
            throw new InvalidDataException(
                $"{path} is damaged. Put back a copy of it; without one, delete it, and players are told how to trust the new one.", error);
        }
    }

    static void Create(string path)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Quorrels local server", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        names.AddDnsName(Environment.MachineName);
        names.AddIpAddress(IPAddress.Loopback);
        names.AddIpAddress(IPAddress.IPv6Loopback);
        request.CertificateExtensions.Add(names.Build());
        request.CertificateExtensions.Add(new X509EnhancedKeyUsageExtension([new Oid(kServerAuthentication)], critical: false));
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow - sClockTolerance, DateTimeOffset.UtcNow.AddYears(50));

        // The file is written next to its final path and then moved, so that neither a kill nor a power cut can leave half a key.
        var unfinished = path + ".new";
        File.Delete(unfinished);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(certificate.Export(X509ContentType.Pfx));
            file.Flush(flushToDisk: true);
        }
        File.Move(unfinished, path, overwrite: true);
    }
}
