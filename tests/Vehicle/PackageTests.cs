/*
 * Fits the packages of each vehicle model, taking the first part of each entry, and gathers those
 * that are missing afterwards. The list is checked once at the end, so a single run names them
 * all.
 */
namespace Vostrane.Tests;

public class PackageTests : AssemblyTest
{
    /// <summary>What a package brings must exist and be worn together.</summary>
    [Fact]
    public void NoPackageLosesAPart()
    {
        new GameObject("Prices").Add<VehiclePriceSerializer>();
        List<string> lost = [];
        for (int model = 0; model < DefaultAttachmentData.names.Length; model++)
        {
            FullSpecData[] packages = VehicleDataContainer.For(model).specData.fullSpecDatas;
            Assert.InRange(packages.Length, 2, 4);
            VehicleInfo vehicle = Spawn(new VehiclePreset(model));
            AttachmentManager parts = vehicle.attachmentManager!;
            foreach (FullSpecData package in packages)
            {
                // Each package starts from a fresh preset, or parts of the one before would still
                // be on.
                vehicle.Take(new VehiclePreset(model));
                parts.LoadInstalledAttachments();
                foreach (FullSpecEntry entry in package.FullSpecs)
                {
                    (parts.tempType, parts.tempAttachmentIndex) = (
                        (int)entry.category,
                        entry.attachments[0]
                    );
                    // Buys whatever the two temp fields name, so they are set first.
                    parts.PurchaseAndInstallAttachment(false);
                }
                Frames(10);
                // Looked up after the whole package is on, as a later part may push out an earlier
                // one.
                lost.AddRange(
                    package
                        .FullSpecs.Where(entry =>
                            parts.GetSpawnedAttachment((int)entry.category, entry.attachments[0])
                            == null
                        )
                        .Select(entry => $"{model}: {entry.category}{entry.attachments[0]}")
                );
            }
            GameObject.Destroy(vehicle.Object);
            Frames(2);
        }
        Assert.Empty(lost);
    }
}
