using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>A vehicle model's set-up, by the part of the vehicle that it describes.</summary>
[Serializable]
public class VehicleSetupData
{
    public SetupBodyData bodyData = new();
    public SetupEngineData engineData = new();
    public SetupTransmissionData transmissionData = new();
    public SetupSuspensionData suspensionData = new();
    public SetupControllerData controllerData = new();
    public SetupPhysMatData physMatData = new();
    public List<SuspensionPrebuilt>? availablePrebuiltSuspensions;

    /// <summary>The blocks from a vehicle's set-up text; what the text leaves out keeps its usual value.</summary>
    public static VehicleSetupData Read(string content, string name, int model)
    {
        // Set-up texts have comments behind values, and vectors in brackets with commas.
        content = Regex.Replace(content, "#.*", "");
        content = Regex.Replace(content, @"\((.*),(.*),(.*)\)", "$1 $2 $3");
        SectionText text = SectionText.Parse(content, name);
        var data = new VehicleSetupData();
        data.bodyData.weight = text.Section("body").Number("weight");
        data.bodyData.centerOfMass = text.Section("body").Vector("centerOfMass");
        data.engineData.Read(text.Section("engine"));
        data.transmissionData.Read(text.Section("transmission"));
        SetupAxleData front = data.suspensionData.AxleDatas[0];
        SetupAxleData rear = data.suspensionData.AxleDatas[1];
        front.Read(text, "frontAxle");
        rear.Read(text, "rearAxle");
        front.defaultSuspension = DefaultAttachmentData.DefaultFrontSuspension[model];
        rear.defaultSuspension = DefaultAttachmentData.DefaultRearSuspension[model];
        for (int axle = 1; text.Section($"suspensions-otherAxle{axle}").Line > 0; axle++)
        {
            SetupAxleData other = new($"Other{axle}")
            {
                defaultSuspension = rear.defaultSuspension,
            };
            other.Read(text, $"otherAxle{axle}");
            data.suspensionData.AxleDatas.Add(other);
        }
        data.controllerData.Read(text.Section("axisController"));
        text.Problems.ForEach(Log.Error);
        return data;
    }
}
